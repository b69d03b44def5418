import { pbMsg } from '../../src/protocol/messages';
import { type Feature, forEveryone } from '../messages/feature';

/** Tables and switches that can change without a new version of the game. */
export const configuration: Feature = {
  // No table differs from those that ship with the game.
  routes: [forEveryone(pbMsg.NcGameConfig, () => [])],

  onLogin: () => [
    pbMsg.NsGameVersionConfig.create({
      enableIap: true,
      enableFirstBuyPowerFree: true,
      enableRoomPuzzle: true,
    }),
  ],
};
