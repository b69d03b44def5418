import { badge, label, node, plate, pressable } from '../../../../../kit';

/** A list of entrance buttons. Its origin is the middle of the first button's upper edge. */
export const entranceButtonList = node(
  'btn_list',
  {},
  node('outside', { width: 4000, height: 4000, active: false }),
  plate('btn_list_bg', 'tip', { anchorY: 1, active: false, components: [['TouchBlocker']] }),
  node('content'),
  node(
    'list_direction',
    pressable({ width: 104, height: 64 }),
    plate(
      'pill',
      'pill/dark',
      { width: 88, height: 52 },
      label('more', { size: 27, look: 'number', width: 70 }),
      badge('red', { x: 38, y: 20, components: [['RedDot']] }),
    ),
  ),
);
