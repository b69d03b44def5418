import { ViewAnimation, ViewLayer } from '../../../../../../src/core/framework-enum';
import { full, label, node, plate, pressable } from '../../../../../kit';
import { piggyBank } from '../../../../../kit/pig';

const view = {
  showMask: false,
  viewAnimation: ViewAnimation.Default,
  viewLayer: ViewLayer.Content,
};

/**
 * Appears briefly when the savings in the piggy bank grow. It covers only the player's level,
 * because players who have just delivered an order may want to tap anything else.
 */
export const savingsGrowthPopup = node(
  'bank_floating_window',
  { pin: full, components: [['ViewOptions', view]] },
  node(
    'view_node',
    { width: 0, height: 0, pin: { left: 0, top: 46, safeArea: true } },
    plate(
      'float_bg',
      'window/plain',
      pressable({ anchorX: 0, width: 200, height: 84 }),
      node('holder', { x: 62, y: -34 }, piggyBank('piggy_bank_icon', { scale: 0.3 })),
      label('savings_label', { size: 40, look: 'sky', x: 146, y: 4, width: 84 }),
    ),
  ),
);
