import { Entry } from '../../core/entry';
import type { Point } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { BankController } from './bank-controller';

type AnimationName = string;

export const getPigSpine = (): AnimationName => `Idle${BankController.instance.getProgressIdx()}`;

/** The animation in which the pig is hit. It depends on how full the bank is. */
export const getPigHitSpine = (): AnimationName =>
  `Hit${Math.min(BankController.instance.getProgressIdx(), 3)}`;

/**
 * Lets diamonds fly from an order to a pig without touching the player's diamond counter. Both
 * points are in world coordinates.
 */
export function flyDiamonds(from: Point, to: Point): void {
  Entry.getController(StatusBarViewController)?.showUseResAnimation({
    upResModel: {
      resourceType: ResourceType.Diamond,
      addValue: 10,
      animationPoint: { x: from.x + 100, y: from.y },
      targetWorldPoint: to,
    },
  });
}
