/*
 * Builds the window of the daily tasks: a stage with the period on top, then the level and its
 * progress, then the task list, and a go button at the bottom. The list starts empty, and the row
 * prefab is attached as an asset so that rows can be made from it.
 */
import { RedDotType } from '../../../../../src/ui/red-dot-type';
import {
  badge,
  button,
  icon,
  label,
  offerSceneY,
  offerStage,
  plate,
  prefab,
  progressBar,
  roundButton,
  sceneProp,
  scrollArea,
  sprite,
  sunkenPanel,
  textPill,
  window,
  withAssets,
} from '../../../../kit';
import { TASK_PASS } from '../../../../kit/task-pass';

/**
 * The stage follows this height through offerSceneY, but the other y positions are fixed numbers
 * that need checking when it changes.
 */
const HEIGHT = 1160;

/**
 * Rows are 124 high with a gap of 8, so five rows take 5 * 124 + 4 * 8 = 652 of the 704 in the
 * scroll area, and part of a sixth shows that the list goes on.
 */
export const mainBpTaskView = withAssets(
  { row: prefab(`${TASK_PASS}/main_bp_task_row`) },
  window(
    'main_bp_task_view',
    { title: 'pass_daily', width: 690, height: HEIGHT },
    offerStage(
      'scene',
      { role: 'grape', y: offerSceneY(HEIGHT) },
      sceneProp('ribbon', 64, -272, 104, 14),
      sceneProp('sparkles', 50, 232, 112, -10),
    ),
    plate(
      'period_bg',
      'pill/dark',
      { y: 484, width: 380, height: 52 },
      icon('clock', 'spiral-calendar', 54, { x: -182 }),
      label('period', { size: 27, look: 'pale', x: 14, width: 316 }),
    ),
    progressBar('progress', { role: 'honey', width: 310, x: -28, y: 396, scale: 1.3 }),
    sprite(
      'level_bg',
      'level',
      { x: -252, y: 396, scale: 1.35 },
      label('level', { size: 32, look: 'sky', width: 52 }),
    ),
    icon('points_icon', 'ribbon', 60, { x: 160, y: 398 }),
    roundButton(
      'rewards_btn',
      'wrapped-gift',
      { role: 'rose', text: 'main_bp_rewards', x: 258, y: 404 },
      badge('dot', { x: 38, y: 38, components: [['RedDot', { types: [RedDotType.MainLineBp] }]] }),
    ),
    sunkenPanel('well', { y: -54, width: 642, height: 728 }),
    scrollArea('tasks', { y: -54, width: 634, height: 704, gap: 8 }),
    textPill('remedy', { role: 'rose', width: 170, x: -28, y: 342, scale: 1.3, active: false }),
    label('renewal', { size: 27, look: 'soft', align: 'left', width: 310, x: -146, y: -486 }),
    button('go_btn', { text: 'main_bp_go', x: 180, y: -488 }),
  ),
);
