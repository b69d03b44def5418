/*
 * Lays out one row of the task list, and holds the parts for its open, done and locked states at
 * once. The prefab starts as an open task; code that fills a row has to switch the hidden parts.
 */
import {
  card,
  icon,
  label,
  node,
  pressable,
  progressBar,
  sentence,
  sprite,
  textPill,
  withAssets,
} from '../../../../kit';
import { taskAtlas, taskIcon } from '../../../../kit/task-pass';

const size = { width: 610, height: 124 };
/**
 * Both tags share this place and start hidden, so a row has space for only one of them.
 */
const tag = { x: -244, y: -38, width: 88, active: false } as const;

/**
 * The locked group sits at the same y as the progress bar, -18, so it takes the place of the bar
 * rather than joining it.
 */
export const mainBpTaskRow = withAssets(
  taskAtlas,
  node(
    'main_bp_task_row',
    pressable(size),
    card('open_bg', size),
    card('done_bg', { ...size, tint: 'mint', active: false }),
    taskIcon('task_icon', { x: -244, y: 6, scale: 0.92 }),
    textPill('repeats', { ...tag, text: 'main_bp_repeats', role: 'sky' }),
    textPill('challenge', { ...tag, text: 'main_bp_challenge', role: 'grape' }),
    label('name', { size: 31, align: 'left', width: 356, x: -4, y: 28 }),
    progressBar('progress', { width: 348, x: -6, y: -18 }),
    node(
      'locked',
      { y: -18, active: false },
      sprite('lock', 'badge/lock', { x: -164 }),
      sentence('why', { text: 'main_bp_locked', look: 'soft', align: 'left', width: 310, x: 16 }),
    ),
    icon('points_icon', 'ribbon', 68, { x: 242, y: 16 }),
    label('points', { size: 32, look: 'number', x: 242, y: -24, width: 104 }),
    sprite('done', 'badge/tick', { x: 272, y: 34, scale: 1.3, active: false }),
  ),
);
