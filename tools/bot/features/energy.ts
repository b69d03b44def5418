import { energyRefill } from '../../../content/tables/economy';
import {
  RE_ONE_POWER_MINUTE,
  WEEKLYPASS_RE_ONE_POWER_MINUTE,
} from '../../../content/tables/tunables';
import { TickManager } from '../../../src/core/tick-manager';
import { PlayerManager } from '../../../src/player/player-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { buyRefill, refillAmount, refillPrice } from '../../../src/store/energy/energy-refill';
import {
  energyPerVideo,
  isCanGetByVideo,
  watchForEnergy,
} from '../../../src/store/energy/energy-video';
import { StoreHotSaleController } from '../../../src/store/store-cards/store-hot-sale-controller';
import { balanceOf } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { videoMove } from '../paying';
import type { Temperament } from '../temperaments';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('energy', { all: ['refill energy'], watching: ['watch for energy'] });

const ENERGY = resourceName(ResourceType.Power);
/** Milliseconds until one point of energy has recovered. */
const POINT_TIME = 60_000 * RE_ONE_POWER_MINUTE;
const POINT_TIME_WITH_PASS = 60_000 * WEEKLYPASS_RE_ONE_POWER_MINUTE;
/**
 * Highest price, in diamonds, that a paying player accepts for energy. Without this limit, the
 * diamonds from the piggy bank would buy energy without end, and the player would never sleep.
 */
const MAX_REFILL_PRICE = 3 * energyRefill.price;

export const feature = defineBotFeature(({ world, temperament }) => {
  /** Energy that has recovered since this time isn't in the books yet. */
  let unpaidSince = world.now;
  return {
    tactics: { buy: () => (temperament.watchesVideos && refillByVideo()) || refill(temperament) },
    explainChangesFromNow() {
      const since = unpaidSince;
      return (open) => {
        // Energy recovers faster with the weekly pass. It may have ended during the wait.
        const hasHadPass = StoreHotSaleController.instance.lastOwnedWeeklyPass() !== undefined;
        const aPoint = hasHadPass ? POINT_TIME_WITH_PASS : POINT_TIME;
        const due = Math.floor((world.now - since) / aPoint) + 1;
        const gain = open.explainGains([ENERGY], due);
        // Once the energy is full, none recovers, so the time that passes can't explain a later
        // gain. But without a network, the game may learn only later how much time has passed, and
        // add the energy then. So the game's own clock counts here.
        const isFull =
          gain > 0 && balanceOf(ResourceType.Power) >= PlayerManager.instance.userResData.max_power;
        unpaidSince = isFull
          ? TickManager.timeMS
          : Math.min(since + gain * aPoint, world.now + aPoint);
      };
    },
  };
});

function refillByVideo(): Move | undefined {
  if (balanceOf(ResourceType.Power) >= 1 || !isCanGetByVideo()) return undefined;
  return videoMove({
    name: named('watch for energy'),
    change: [[ENERGY, energyPerVideo()]],
    byRules: () => watchForEnergy(),
    async byTouch(touch) {
      await touch.tap('power_layer');
      await touch.tap('video/video_btn');
    },
  });
}

function refill({ pays }: Temperament): Move | undefined {
  if (balanceOf(ResourceType.Power) >= 1) return undefined;
  const price = refillPrice();
  if (price === null || price > balanceOf(ResourceType.Diamond)) return undefined;
  if (pays && price > MAX_REFILL_PRICE) return undefined;
  return {
    name: named('refill energy'),
    change: [
      [ENERGY, refillAmount()],
      [resourceName(ResourceType.Diamond), -price],
    ],
    byRules: () => buyRefill(price),
    async byTouch(touch) {
      await touch.tap('power_layer');
      await touch.tap(() => visibleNode('free_btn') ?? visibleNode('diamond_btn'));
    },
  };
}
