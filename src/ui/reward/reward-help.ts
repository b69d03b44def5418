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

/** From now on a tap on a reward tells what it is, wherever one is shown and the tap does nothing else. */
export function explainRewards(scope: Scope): void {
  const onTap = ({ target, startPoint, isTap }: TouchEvent) => {
    const isMeant = isTap && !strayTaps.isTappingOn(startPoint);
    const reward = isMeant && !reactsToTaps(target) && rewardAt(target, startPoint);
    if (!reward) return;
    strayTaps.noteClick();
    uiSound.play(AudioPath.SFX_BUTTONPRESS);
    explainReward(reward);
  };
  stage.root.on('capture-end', onTap);
  scope.defer(() => stage.root.off('capture-end', onTap));
}

/** False if its name tells all. */
export const openRewardDetails = (reward: Reward): boolean =>
  rewardDetails[reward.type]?.(reward) ?? false;

export function explainReward(reward: Reward): void {
  if (openRewardDetails(reward)) return;
  const name = rewardName(reward);
  if (name) tip(name);
}

/** A list hears fingers only to be dragged. */
const reactsToTaps = (target: Node): boolean =>
  target.getComponent(Button)?.interactable ??
  (target.hasListener('touch-end') && !target.getComponent(ScrollView));

/** What is drawn last there. The sheet of a window may lie beside what stands on it. */
export function rewardAt(place: Node, point: Readonly<Point>): Reward | null {
  const shown = place.parent?.children.slice(place.siblingIndex) ?? [place];
  const rewards = shown
    .flatMap((node) => node.getComponentsInChildren(Sprite))
    .filter(rewardShownOn);
  const top = rewards.findLast(
    ({ node }) => isVisibleAt(node, point) && rectContains(node.worldBounds, point.x, point.y),
  );
  return top ? rewardShownOn(top) : null;
}

/** It may be scrolled out of its list. */
function isVisibleAt(node: Node, point: Readonly<Point>): boolean {
  if (!node.activeInHierarchy) return false;
  for (let place: Node | null = node; place; place = place.parent) {
    const { x, y } = place.toLocal(point);
    if (place.clip && !place.clip(x, y)) return false;
  }
  return true;
}
