import type { NodeData } from '../../src/engine/assets/format';
import type { EventLook } from './event';
import { animatedNpc } from './lane';
import { node, type Place } from './node';
import { sceneProp } from './offer-window';
import { icon } from './picture';
import { label } from './text';

export const candyLook: EventLook = {
  role: 'rose',
  scene: 'remote/-candy/posters/scene',
  cast: [
    sceneProp('lollipop', 120, -280, -40, 12),
    animatedNpc('host', 'npc3', { x: -190, y: -140, scale: 1.25 }),
    sceneProp('candy', 70, -70, 66, -10),
    sceneProp('chocolate-bar', 84, 284, -56, -12),
  ],
};

/** Returns the path of a picture in the atlas of the candy event's map. */
export const candyMapFrame = (name: string): string => `remote/-candy/adventure/land#${name}`;

/** The nodes for a reward's picture and amount. The event's `showPrize` fills them. */
export const prizeParts = (size: number, y = 0): NodeData[] => [
  icon('icon', 'wrapped-gift', size, { y }),
  label('amount', {
    size: size > 90 ? 34 : 27,
    look: 'number',
    x: size * 0.28,
    y: y - size * 0.36,
  }),
];

export const candyPrize = (name: string, size: number, place: Place = {}): NodeData =>
  node(name, place, ...prizeParts(size));
