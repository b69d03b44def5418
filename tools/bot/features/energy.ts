import { energy } from '../../../content/tables/balance';
import { TickManager } from '../../../src/core/tick-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { buyRefill, refillAmount, refillPrice } from '../../../src/store/energy/energy-refill';
import { balanceOf } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resource } from '../ledger';
import { seen } from '../visible-nodes';

const ENERGY = resource(ResourceType.Power);
/** Milliseconds in which a point comes back. */
const A_POINT = 60_000 / energy.perMinute;

export const feature = defineBotFeature(({ world }) => {
  /** The time from which no energy has come back yet. */
  let unpaidSince = world.now;
  return {
    tactics: { buy: refill },
    watch() {
      const since = unpaidSince;
      return (open) => {
        const due = Math.floor((world.now - since) / A_POINT) + 1;
        const gain = open.explainAny([ENERGY], due);
        // Time that a full bar had no use for can't explain later gains; but time that the game,
        // without a network, hasn't heard of yet can.
        const isFull = gain > 0 && balanceOf(ResourceType.Power) >= energy.atStart;
        unpaidSince = isFull
          ? Math.min(TickManager.timeMS, world.now)
          : Math.min(since + gain * A_POINT, world.now + A_POINT);
      };
    },
  };
});

function refill(): Move | undefined {
  if (balanceOf(ResourceType.Power) >= 1) return undefined;
  const price = refillPrice();
  if (price < 0 || price > balanceOf(ResourceType.Diamond)) return undefined;
  return {
    name: 'refill energy',
    change: [
      [ENERGY, refillAmount()],
      [resource(ResourceType.Diamond), -price],
    ],
    byRules: () => buyRefill(price),
    async byTouch(touch) {
      await touch.tap('power_layer');
      await touch.tap(() => seen('free_btn') ?? seen('diamond_btn'));
    },
  };
}
