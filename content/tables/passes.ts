import { prize } from './bundles';
import type { Tables } from './rows';

const fixedLevels = 10;

/**
 * Ten levels and the one that repeats for ever: a free prize at each, and better ones for those who
 * bought a track.
 */
function pass(firstId: number, pointsPerLevel: number) {
  return Array.from({ length: fixedLevels + 1 }, (_, index) => ({
    id: String(firstId + index),
    bpPoint: pointsPerLevel * (index + 1),
    normalGift: Number(prize(1 + Math.floor(index / 2))),
    xiaokelaoGift: Number(prize(3 + Math.floor(index / 2))),
    kelaoGift: Number(prize(4 + Math.floor((index * 3) / 4))),
    pointLoop: index === fixedLevels ? 1 : 0,
    unlockDiamond: index === fixedLevels ? 0 : 20,
  }));
}

/** Points are those of each event: stars, fireflies, pieces. Ids are saved when a prize is taken. */
export const passes = {
  battlePasss: pass(440001, 300),
  jigsawbattlePasss: pass(440101, 10),
  cardBattlePasss: pass(440201, 10),
  butterflyPasss: pass(440301, 50),
  challengeBattlePasss: pass(440401, 100),
  chefBattlepasss: pass(440501, 100),
  catBattlepasss: pass(440601, 50),
  midAtumBattlepasss: pass(440701, 20),
  scratchPasss: pass(440801, 20),
  ballPasss: pass(440901, 50),
  mainLineBattlepasss: pass(441001, 100),
  wspasss: pass(441101, 50),
  candyPasss: pass(441201, 50),
} satisfies Tables;
