import { offers } from '../../src/passcard/model/pass-define';
import {
  type PassName,
  passNames,
  passSettings,
  payIdOf,
  sellsOnlyNextLevel,
} from '../../src/passcard/model/pass-settings';
import { passLevelCount, passRewardId } from './pass-rewards';
import type { Tables } from './rows';

/**
 * For each pass:
 * - the id of its table's first row, which is saved when the player claims a reward
 * - the points of its top level, which a daily player reaches during a run
 * - the points of the level that repeats
 *
 * The repeating level takes at least 500 taps; otherwise several passes together would pay back the
 * energy that they cost. The task pass has no such level, because its tasks end with the top level.
 */
const scales: Readonly<Record<PassName, readonly [firstId: number, top: number, loop: number]>> = {
  rose: [440001, 1300, 400],
  jigsaw: [440101, 120, 10],
  cards: [440201, 340, 27],
  butterfly: [440301, 850, 125],
  cup: [440401, 2000, 640],
  chef: [440501, 3000, 700],
  pet: [440601, 1300, 280],
  midAutumn: [440701, 190, 28],
  scratch: [440801, 73, 6],
  balloon: [440901, 850, 125],
  mainLine: [441001, 8700, 0],
  workshop: [441101, 680, 280],
  candy: [441201, 2400, 250],
};

/**
 * Returns the rows of a pass. Each level takes more points than the one before, and the last takes
 * about five times as many as the first.
 */
function rowsOf(name: PassName) {
  const [firstId, topPoints, loopPoints] = scales[name];
  const unit = topPoints >= 1000 ? 5 : 1;
  return Array.from({ length: passLevelCount + (loopPoints > 0 ? 1 : 0) }, (_, index) => {
    const isLoop = index === passLevelCount;
    const way = index / (passLevelCount - 1);
    const share = (way + 2 * way ** 2) / 3;
    return {
      id: String(firstId + index),
      bpPoint: isLoop ? topPoints + loopPoints : Math.round((topPoints * share) / unit) * unit,
      normalGift: passRewardId(name, index, 0),
      xiaokelaoGift: passRewardId(name, index, 1),
      kelaoGift: passRewardId(name, index, 2),
      pointLoop: isLoop ? 1 : 0,
      // Players can always buy the next level. Most passes also sell every tenth level, even if it is
      // still far ahead.
      unlockDiamond: !sellsOnlyNextLevel(name) && (index + 1) % 10 === 0 ? 1 : 0,
    };
  });
}

export const passes: Tables = Object.fromEntries(
  passNames.map((name) => [passSettings[name].table, rowsOf(name)]),
);

/** Prices in yuan for the middle track, the high track, and both. */
const offerPrices = [12, 30, 38];

export const passPrices = passNames.flatMap((name) =>
  offers.map((offer, index) => [Number(payIdOf(name, offer)), offerPrices[index] ?? 0] as const),
);
