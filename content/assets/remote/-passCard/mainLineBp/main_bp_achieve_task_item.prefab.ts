/*
 * Builds a small pill with the icon and progress value of one task, together with the task atlas.
 */
import { label, node, plate, pressable, sprite, withAssets } from '../../../../kit';
import { taskAtlas, taskIcon } from '../../../../kit/task-pass';

const size = { width: 160, height: 52 };

/**
 * The hidden tick has the same x as the value, 24, so both would overlap if shown together.
 */
export const taskProgressItem = withAssets(
  taskAtlas,
  node(
    'main_bp_achieve_task_item',
    size,
    plate(
      'click_btn',
      'pill/dark',
      pressable(size),
      taskIcon('task_icon', { x: -56, scale: 0.62 }),
      label('value', { size: 25, look: 'number', x: 24, width: 98 }),
      sprite('done', 'badge/tick', { x: 24, active: false }),
    ),
  ),
);
