import { offers } from '../../src/passcard/model/pass-define';
import {
  type PassName,
  passNames,
  passSettings,
  payIdOf,
} from '../../src/passcard/model/pass-settings';
import { passLevelCount, passRewardId } from './pass-rewards';
import type { Tables } from './rows';

/**
 * The id of each table's first row, which is saved with a claim; the points of its top level: what a
 * daily player earns in a run; and those of the level that repeats. That one takes 500 taps at the
 * least, or several passes together would pay for the energy that they take. The task pass has none:
 * its tasks end with the top level.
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

/** The steps grow evenly, the last to about five times the first. */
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
      // Besides the next level, these can be bought from afar. A cup sells only the next.
      unlockDiamond: name !== 'cup' && (index + 1) % 10 === 0 ? 1 : 0,
    };
  });
}

export const passes: Tables = Object.fromEntries(
  passNames.map((name) => [passSettings[name].table, rowsOf(name)]),
);

/** In yuan: the middle track, the high one, and both. */
const offerPrices = [12, 30, 38];

export const passPrices = passNames.flatMap((name) =>
  offers.map((offer, index) => [Number(payIdOf(name, offer)), offerPrices[index] ?? 0] as const),
);
