import { Entry } from '../core/entry';
import type { Point } from '../engine';
import { ResourceType } from '../player/resource-type';
import { MainViewController } from '../ui/main/main-view-controller';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';
import { RoomInfoProvider } from './model/room-info-provider';

const status = () => Entry.require(StatusBarViewController);

const FLIGHT_SECONDS = 0.45;

/**
 * Lets stars fly from the status bar to the thing that they pay for. Resolves when the first one
 * arrives.
 */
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

/**
 * Lets an item that the room gives as a reward fly to the board's tab. There it waits in the box of
 * unclaimed items. Does nothing if the player has left the room meanwhile.
 */
export async function flyItemToBoardTab(itemId: string | undefined, from: Point): Promise<void> {
  const page = RoomInfoProvider.currentRoomViewController;
  if (!itemId || !page?.isFocused) return;
  page.tabViewController?.bringTabBarToVision();
  await Entry.require(MainViewController).playGetMergeItemAnimation(itemId, from);
}

/**
 * Keeps gained experience out of the status bar until the returned function is called. This
 * function gets the screen position from which the experience flies to the bar, or null to show it
 * in the bar at once.
 */
export function holdBackExperience(amount: number): (from: Point | null) => void {
  const release = status().holdBackFromCounter(ResourceType.Exp, amount);
  return (animationPoint) => {
    release();
    if (amount <= 0 || !animationPoint) return;
    const gain = { resourceType: ResourceType.Exp, addValue: amount, animationPoint };
    status().showResAnimation(gain, undefined, false);
  };
}
