import { pbMsg } from '../../../../src/protocol/messages';
import { gameConfig } from '../../../tables/game-config';

export const bytes = pbMsg.ClientConfig.encode(gameConfig);
