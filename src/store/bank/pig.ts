import { Entry } from '../../core/entry';
import type { Node, Point } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { BankController } from './bank-controller';

type AnimationName = string;

export const getPigSpine = (): AnimationName => `Idle${BankController.instance.getProgressIdx()}`;

/** The animation in which the pig is hit. It depends on how full the bank is. */
export const getPigHitSpine = (): AnimationName =>
  `Hit${Math.min(BankController.instance.getProgressIdx(), 3)}`;

/** Height of the pig's belly above its feet at scale 1. The origin of its node is at the feet. */
const BELLY_HEIGHT = 130;

/**
 * Lets diamonds fly from an order to a pig without touching the player's diamond counter. `from` is
 * in world coordinates.
 */
export function flyDiamonds(from: Point, pig: Node): void {
  const { x, y } = pig.worldPosition;
  Entry.getController(StatusBarViewController)?.showUseResAnimation({
    upResModel: {
      resourceType: ResourceType.Diamond,
      addValue: 10,
      animationPoint: { x: from.x + 100, y: from.y },
      targetWorldPoint: { x, y: y + BELLY_HEIGHT * pig.scale },
    },
  });
}
