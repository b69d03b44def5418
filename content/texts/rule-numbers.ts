import { cardLevels } from '../tables/card-albums';
import { DREAM_TARGETS } from '../tables/dream';
import { jigsaw } from '../tables/jigsaw';
import { mainItems } from '../tables/main-items';
import { passLevelCount } from '../tables/pass-rewards';
import { pet } from '../tables/pet';
import { races } from '../tables/races';
import { tuning } from '../tables/tunables';

const grownItems = mainItems.mergeItems.filter(({ butterflynum = 0 }) => Number(butterflynum) > 0);

/**
 * Numbers that appear in texts about the rules. They come from the tables, so that the texts are
 * always right.
 */
export const ruleNumbers = {
  /** Lowest level at which an item counts for most live events when it is made by merging. */
  grownLevel: Math.min(...grownItems.map(({ lv }) => Number(lv))),
  passLevels: passLevelCount,
  cardsInGroup: cardLevels.length,
  dreamStars: DREAM_TARGETS,
  /** Number of pieces in a jigsaw, without the wild piece, which fits everywhere. */
  jigsawPieces: jigsaw.jigsaws.length - 1,
  boxesForWildPiece: tuning.boxesUntilWildPiece,
  catHours: Math.max(...pet.catTasks.map(({ time }) => time)) / 3600,
  /** Number of places that win a prize in each stage of the space race. */
  spacePlaces: Math.min(...races.matchStages.map(({ rankGift }) => rankGift.length)),
  shiftMinutes: tuning.shiftSeconds / 60,
  starsForBell: tuning.starsPerWorkshopPoint,
};
