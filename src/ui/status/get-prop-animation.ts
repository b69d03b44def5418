/*
 * Adds an icon without a picture to the layer, loads the item's frame, then moves the icon along a
 * curve to an end point that follows changes of the screen's size until the flight is over.
 */
import { AudioPath } from '../../core/audio-path';
import { type Node, type Point, Sprite, tween, uiSound } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { RewardStyle } from '../reward/reward-define';
import { RewardManager } from '../reward/reward-manager';
import { createFlyingIcon } from './add-res-animation';
import { FlightGoal } from './flight-goal';

export interface ItemFlight {
  readonly itemId: string;
  /** Both points are in world coordinates. */
  readonly from: Point;
  readonly to: () => Point;
  readonly delay?: number;
  readonly seconds?: number;
}

const SIZE = 82;
const RISE = 300;

/** Lets an item fly in a high arc. Resolves when it has arrived, or when it was removed before. */
export async function flyItem(layer: Node, flight: ItemFlight): Promise<void> {
  const item = createFlyingIcon(null, SIZE);
  layer.addChild(item);
  const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;
  const reward = pbMsg.RewardItem.create({ type, itemId: flight.itemId });
  const frame = await RewardManager.loadFrameOrFallback(reward, RewardStyle.Box);
  // The icon may have been removed during the load. Leaving before the goal exists means that no
  // resize listener stays behind.
  if (!item.isValid) return;

  const start = layer.toLocal(flight.from);
  const end = new FlightGoal(layer, flight.to);
  // From (0, 0) to (200, 100), the control point is (100, 400). It is computed once, so a later
  // resize moves only the end.
  const top = { x: (start.x + end.x) / 2, y: Math.max(start.y, end.y) + RISE };
  const { delay = 0, seconds = 0.5 } = flight;
  item.component(Sprite).frame = frame;
  item.setPosition(start.x, start.y).setScale(0.6);
  await tween(item)
    .to(0.12, { scale: 1.15 }, { easing: 'backOut' })
    .delay(delay)
    .parallel(
      tween(item).bezierTo(seconds, top, end, { easing: 'sineInOut' }),
      tween(item)
        .delay(seconds * 0.6)
        .to(seconds * 0.4, { scale: 0.6 }),
    )
    .call(() => uiSound.play(AudioPath.SFX_BUTTONPRESS, 0.5))
    .start().done;
  // Also reached after an interrupted flight, so the stage doesn't keep the goal's listener.
  end.stopFollowing();
  item.destroy();
}
