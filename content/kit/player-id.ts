import type { NodeData } from '../../src/engine/assets/format';
import { pressable } from './button';
import type { Place } from './node';
import { icon, plate } from './picture';
import { sentence } from './text';

/** Shows the player's id, which customer service asks for. A tap copies it. */
export const copyIdButton = (place: Place): NodeData =>
  plate(
    'copy_btn',
    'pill/white',
    pressable({ width: 330, height: 64, ...place }),
    icon('icon', 'clipboard', 36, { x: -132 }),
    sentence('uid', { string: '123456789', look: 'soft', x: 18, width: 240 }),
    sentence('copied', { text: 'login_copied', x: 18, width: 240, active: false }),
  );
