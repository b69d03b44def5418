import { ViewAnimation, ViewLayer } from '../../../../../../src/core/framework-enum';
import { full, label, node, plate, pressable } from '../../../../../kit';
import { pig } from '../../../../../kit/pig';

const view = { showMask: false, viewAnimation: ViewAnimation.Default, viewLayer: ViewLayer.Popup };

/** It hangs over the awnings of the order strip, where it hides nothing that an order wants. */
export const bankFloatingWindow = node(
  'bank_floating_window',
  { pin: full, components: [['ViewOptions', view]] },
  node(
    'view_node',
    { width: 0, height: 0, pin: { left: 0, top: 136, safeArea: true } },
    plate(
      'float_bg',
      'window/plain',
      pressable({ anchorX: 0, width: 220, height: 84 }),
      node('holder', { x: 66, y: -32 }, pig('piggy_bank_icon', { scale: 0.34 })),
      label('savings_label', { size: 40, look: 'sky', x: 160, y: 4, width: 96 }),
    ),
  ),
);
