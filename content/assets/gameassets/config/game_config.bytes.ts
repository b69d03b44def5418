/*
 * Encodes the game's configuration table as a `ClientConfig` protobuf message.
 */
import { pbMsg } from '../../../../src/protocol/messages';
import { gameConfig } from '../../../tables/game-config';

export const encodedGameConfig = pbMsg.ClientConfig.encode(gameConfig);
