import { LevelModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { PlayerManager } from '../../../src/player/player-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { UpLevelViewController } from '../../../src/ui/level/up-level-view-controller';
import { balanceOf } from '../board-snapshot';
import { defineBotFeature } from '../feature';
import { resourceName } from '../ledger';

const { Star, Power, Diamond, Coin, Exp } = ResourceType;
const LEVEL = 'level';

/** The player's resources, and the level, which rises with experience. */
export const feature = defineBotFeature(() => ({
  holdings: () => [
    ...[Star, Power, Diamond, Coin, Exp].map(
      (type) => [resourceName(type), balanceOf(type)] as const,
    ),
    [LEVEL, PlayerManager.instance.userData.level],
  ],
  hasPopup: () => Entry.getController(UpLevelViewController)?.isViewVisible ?? false,
  explainChangesFromNow() {
    const before = PlayerManager.instance.userData.level;
    return (open) => {
      for (let level = before; level < PlayerManager.instance.userData.level; level++) {
        const row = LevelModel.getModelById(String(level)) ?? LevelModel.modelsArray.at(-1);
        open.explain([
          [LEVEL, 1],
          [resourceName(Exp), -(row?.needxp ?? 0)],
          ...(row?.reward ?? []).map((itemId) => [itemId, 1] as const),
        ]);
      }
    };
  },
}));
