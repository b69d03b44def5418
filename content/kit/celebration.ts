import type { NodeData } from '../../src/engine/assets/format';
import { roles } from '../art/palette';
import { node, type Place } from './node';
import { sprite } from './picture';

const colors = [roles.rose, roles.honey, roles.jade, roles.sky, roles.grape];

/** Golden light behind something that is celebrated. Code turns the node "rays". */
export const sunburst = (y: number): NodeData[] => [
  sprite('rays', 'rays', { y, width: 1900, height: 1900, color: '#FFD97A', opacity: 165 }),
  sprite('glow', 'glow', { y: y + 30, width: 900, height: 900, color: '#FFDE8A', opacity: 190 }),
];

/** Confetti and sparks. They are hidden until `throwConfetti` throws them from this place. */
export const confetti = (name: string, count: number, place: Place = {}): NodeData =>
  node(
    name,
    place,
    ...Array.from({ length: count }, (_, index) =>
      index % 4 === 3
        ? sprite(`spark_${index}`, 'effect/spark', { color: '#FFF6C8', active: false })
        : sprite(`ribbon_${index}`, 'effect/ribbon', {
            color: colors[index % colors.length]?.base,
            active: false,
          }),
    ),
  );
