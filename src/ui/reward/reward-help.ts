import { AudioPath } from '../../core/audio-path';
import type { Scope } from '../../core/port';
import { tip } from '../../core/tips-manager';
import {
  Button,
  type Node,
  type Point,
  rectContains,
  ScrollView,
  Sprite,
  stage,
  strayTaps,
  type TouchEvent,
  uiSound,
} from '../../engine';
import { type Reward, rewardDetails } from './reward-define';
import { rewardName } from './reward-icons';
import { rewardShownOn } from './reward-manager';

/**
 * From now on, a tap on any reward on the screen explains the reward, unless the tap already does
 * something else.
 */
export function explainRewardsOnTap(scope: Scope): void {
  const onTap = ({ target, startPoint, isTap }: TouchEvent) => {
    const isMeant = isTap && !strayTaps.wasJustTapped(startPoint);
    const reward = isMeant && !reactsToTaps(target) && rewardAt(target, startPoint);
    if (!reward) return;
    strayTaps.noteClick();
    uiSound.play(AudioPath.SFX_BUTTONPRESS);
    explainReward(reward);
  };
  stage.root.on('capture-end', onTap);
  scope.defer(() => stage.root.off('capture-end', onTap));
}

/** Opens the details of a reward. Returns false if there is nothing more to show than its name. */
export const openRewardDetails = (reward: Reward): boolean =>
  rewardDetails[reward.type]?.(reward) ?? false;

export function explainReward(reward: Reward): void {
  if (openRewardDetails(reward)) return;
  const name = rewardName(reward);
  if (name) tip(name);
}

/**
 * Whether a tap on the node already does something. A list doesn't count, because it only listens
 * to fingers so that it can be dragged.
 */
const reactsToTaps = (target: Node): boolean =>
  target.getComponent(Button)?.interactable ??
  (target.hasListener('touch-end') && !target.getComponent(ScrollView));

/**
 * Returns the reward that is drawn on top at this point, in `touchedNode` or in a sibling above it.
 * Siblings count because the touch-blocking background of a window may be a sibling of its content.
 */
export function rewardAt(touchedNode: Node, point: Readonly<Point>): Reward | null {
  const shown = touchedNode.parent?.children.slice(touchedNode.siblingIndex) ?? [touchedNode];
  const rewards = shown
    .flatMap((node) => node.getComponentsInChildren(Sprite))
    .filter(rewardShownOn);
  const top = rewards.findLast(
    ({ node }) => isVisibleAt(node, point) && rectContains(node.worldBounds, point.x, point.y),
  );
  return top ? rewardShownOn(top) : null;
}

/** Whether the node is visible at this point. It may have been scrolled out of its list. */
function isVisibleAt(node: Node, point: Readonly<Point>): boolean {
  if (!node.activeInHierarchy) return false;
  for (let place: Node | null = node; place; place = place.parent) {
    const { x, y } = place.toLocal(point);
    if (place.clip && !place.clip(x, y)) return false;
  }
  return true;
}
