/*
 * Turns task rows and counts into what the player sees: a name, an icon on its disc, and a filled
 * bar with a label. The functions keep no state and write straight to the nodes they are given.
 * `showCount` also serves the level bar of the pass, which is why it handles goals that don't
 * exist.
 */
import { BoardFuncHelper } from '../../board/model/board-func-helper';
import { ItemHelper } from '../../board/model/item-helper';
import { showItemWithDetailTap } from '../../board/model/item-sprites';
import { i18nManager } from '../../core/i18n-manager';
import { type Atlas, Label, type Node, type ProgressBar, Sprite } from '../../engine';
import { TaskDetailType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';

const nameKeys: Readonly<Record<number, string>> = {
  [TaskDetailType.POWER]: 'main_bp_task_01',
  [TaskDetailType.STAR]: 'main_bp_task_02',
  [TaskDetailType.OREDER]: 'main_bp_task_03',
  [TaskDetailType.DIAMOND]: 'main_bp_task_04',
  [TaskDetailType.MERGECOUNT]: 'main_bp_task_05',
  [TaskDetailType.MERGEOBJ]: 'main_bp_task_06',
};

export function getTaskNameLabel({ taskDetail, taskGoal, taskNeedItem }: pbMsg.MainBpTask): string {
  const key = nameKeys[taskDetail];
  // Tasks without an item pass an empty item name to the label. A `taskDetail` that has no key
  // gives an empty name for the whole task.
  const item = taskNeedItem ? ItemHelper.itemConfigForId(taskNeedItem) : undefined;
  const itemName = item ? i18nManager.getLabel(item.name) : '';
  return key ? i18nManager.getLabel(key, [taskGoal, itemName]) : '';
}

/** `disc` is a `taskIcon` of the kit. */
export function showTaskIcon(disc: Node, tex: Atlas, row: pbMsg.MainBpTask): void {
  const { taskDetail, taskNeedItem } = row;
  const icon = disc.child('icon').component(Sprite);
  const isItem = taskDetail === TaskDetailType.MERGEOBJ;
  disc.component(Sprite).frame = tex.frame(`task_bg_${taskDetail}`);
  showItemWithDetailTap(icon, isItem ? taskNeedItem : null);
  // For an item task, the icon is left to the call above. For the others, the frame is set after
  // that call, so the picture chosen below is the one that stays.
  if (isItem) return;
  const isDouble = taskDetail === TaskDetailType.POWER && BoardFuncHelper.isDoubleBetEnable;
  icon.frame = tex.frame(isDouble ? 'icon07' : `icon0${taskDetail}`);
}

/**
 * Shows progress towards a goal on `bar`, a `progressBar` of the kit. After the last level, `goal`
 * is 0 or infinite, and the bar is full.
 */
export function showCount(bar: ProgressBar, count: number, goal: number): void {
  // This also keeps a goal of 0 out of the division. The label rounds down, so it doesn't show the
  // goal as reached too early: 9.9 of 10 fills 0.99 of the bar and reads "9/10".
  const hasGoal = goal > 0 && goal < Infinity;
  bar.progress = hasGoal ? count / goal : 1;
  bar.node.child('label').component(Label).string = hasGoal
    ? `${Math.floor(count)}/${goal}`
    : i18nManager.getLabel('pass_full');
}
