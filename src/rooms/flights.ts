import { Entry } from '../core/entry';
import type { Point } from '../engine';
import { ResourceType } from '../player/resource-type';
import { MainViewController } from '../ui/main/main-view-controller';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';

const status = () => Entry.require(StatusBarViewController);

/** Seconds of a star's way. */
const FLIGHT_SECONDS = 0.45;

/** Stars fly out of the bar to what they pay for; settles when the first one is there. */
export function flyStars(type: ResourceType, cost: number, to: Point): Promise<void> {
  if (cost <= 0) return Promise.resolve();
  return new Promise((resolve) => {
    const upResModel = {
      resourceType: type,
      addValue: cost,
      targetWorldPoint: to,
      bezerTime: FLIGHT_SECONDS,
    };
    status().showUseResAnimation({ upResModel, call: resolve, everyCall: resolve });
  });
}

/** A gift of the room flies to the board's tab, where it waits. */
export async function flyReward(itemId: string | undefined, from: Point): Promise<void> {
  if (!itemId) return;
  const main = Entry.require(MainViewController);
  main.showMergeItemAnimation();
  await main.playGetMergeItemAnimation(itemId, from);
}

/**
 * Keeps a gain of experience out of the bar until the returned function lets it fly there; from
 * nowhere in sight it is there at once.
 */
export function holdBackExperience(amount: number): (from: Point | null) => void {
  const release = status().holdBack(ResourceType.Exp, amount);
  return (animationPoint) => {
    release();
    if (amount <= 0 || !animationPoint) return;
    const gain = { resourceType: ResourceType.Exp, addValue: amount, animationPoint };
    status().showResAnimation(gain, undefined, false);
  };
}
