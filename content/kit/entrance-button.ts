/*
 * Builds a round button whose disc, picture, red dot and texts are laid out from one size. The
 * outer node is the touch area, and `place` is spread last there, so a width or height in it
 * changes that area but not the drawing inside.
 */
import type { NodeData } from '../../src/engine/assets/format';
import { pressable } from './button';
import { node, type Place } from './node';
import { plate, sprite } from './picture';
import { label } from './text';

/**
 * The button that opens an event or an offer, on a disc of this size. Code sets its icon, colour
 * and text.
 */
export function entranceButton(name: string, size: number, place: Place = {}): NodeData {
  const k = size / 96;
  // Both picture nodes get this same box, so a local and a remote picture can replace each other
  // without a shift.
  const picture = { width: 68 * k, height: 68 * k, y: 6 * k };
  // Lower edge of the disc, whose centre is at 12: a size of 96 gives -36.
  const foot = 12 - size / 2;
  return node(
    name,
    pressable({ width: size + 16, height: size + 32, ...place }),
    sprite(
      'disc',
      'entrance/grape',
      { width: size, height: size, y: 12 },
      node('image', { ...picture, components: [['Sprite']] }),
      node('remote_image', { ...picture, components: [['RemoteSprite']] }),
      sprite(
        'red_dot',
        'badge/dot',
        { x: 36 * k, y: 36 * k, components: [['RedDot']] },
        sprite('news', 'badge/news', { scale: 0.9, active: false }),
      ),
    ),
    plate(
      'plate',
      'entrance/plate-grape',
      { width: 108 * k, height: 32, y: foot - 6 },
      label('label', { size: 22, look: 'pale', width: 108 * k - 14 }),
    ),
    label('title', { size: 21 * k, look: 'number', width: 112 * k, y: foot + 9 + 9 * k }),
  );
}
