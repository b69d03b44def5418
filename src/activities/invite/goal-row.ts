import { Label, Node, type Prefab, ProgressBar } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { PLButton } from '../../ui';
import { findParts } from '../../ui/parts';
import { showRewardTiles } from '../../ui/reward/prop-view';

/** A number to reach, and the rewards for it. */
export interface Goal {
  readonly title: string;
  readonly count: number;
  readonly target: number;
  readonly rewards: readonly pbMsg.RewardItem[];
  readonly isClaimable: boolean;
  readonly isTaken: boolean;
  claim(): void;
}

const rowNeeds = {
  goal: Label,
  gifts: Node,
  progress: ProgressBar,
  claim_btn: PLButton,
  done: Node,
};

/**
 * Fills a row on one of the two pages of the invitation window. `tile` is the prefab that shows one
 * reward.
 */
export function showGoal(row: Node, tile: Prefab, goal: Goal): void {
  const { goal: title, gifts, progress, claim_btn, done } = findParts(row, rowNeeds, 'A goal');
  const { count, target, isClaimable, isTaken } = goal;
  title.string = goal.title;
  showRewardTiles(gifts, tile, goal.rewards, isTaken);
  progress.node.active = !isClaimable && !isTaken;
  progress.progress = count / target;
  const figure = progress.node.getComponentInChildren(Label);
  if (figure) figure.string = `${count}/${target}`;
  claim_btn.node.active = isClaimable;
  claim_btn.onTouchEnd = goal.claim;
  done.active = isTaken;
}
