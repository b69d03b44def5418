import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import { full, node, prefab, withAssets } from '../../../../kit';
import { TASK_PASS } from '../../../../kit/task-pass';

const view = { showMask: false, viewAnimation: ViewAnimation.Default, viewLayer: ViewLayer.Popup };

/**
 * Shows daily tasks that have just made progress. Their icons cover the upper edge of the order
 * strip, but not the buttons at its left end.
 */
export const taskProgressPopup = withAssets(
  { item: prefab(`${TASK_PASS}/main_bp_achieve_task_item`) },
  node(
    'main_bp_achieve_task_view',
    { pin: full, components: [['ViewOptions', view]] },
    node('line', { width: 0, height: 0, pin: { right: 0, top: 116, safeArea: true } }),
  ),
);
