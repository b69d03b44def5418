import { cardLevels } from '../tables/card-albums';
import { DREAM_TARGETS } from '../tables/dream';
import { jigsaw } from '../tables/jigsaw';
import { mainItems } from '../tables/main-items';
import { passLevelCount } from '../tables/pass-rewards';
import { pet } from '../tables/pet';
import { races } from '../tables/races';
import { tuning } from '../tables/tunables';

const grownItems = mainItems.mergeItems.filter(({ butterflynum = 0 }) => Number(butterflynum) > 0);

/** What texts tell of the rules, from the tables that decide it. */
export const told = {
  /** Merges into an item of this level or above count for most events. */
  grownLevel: Math.min(...grownItems.map(({ lv }) => Number(lv))),
  passLevels: passLevelCount,
  cardsInGroup: cardLevels.length,
  dreamStars: DREAM_TARGETS,
  /** Without the one that fits everywhere. */
  jigsawPieces: jigsaw.jigsaws.length - 1,
  boxesForWildPiece: tuning.boxesUntilWildPiece,
  catHours: Math.max(...pet.catTasks.map(({ time }) => time)) / 3600,
  /** Those that a leg of the space race rewards. */
  spacePlaces: Math.min(...races.matchStages.map(({ rankGift }) => rankGift.length)),
  shiftMinutes: tuning.shiftSeconds / 60,
  starsForBell: tuning.starsPerWorkshopPoint,
};
