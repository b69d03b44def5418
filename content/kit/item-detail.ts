import type { NodeData } from '../../src/engine/assets/format';
import { full, node } from './node';
import { sprite } from './picture';
import { label, sentence } from './text';

/** Items in rows of four, from the top down. */
export const itemGrid = (name: string, top: number): NodeData =>
  node(name, {
    ...{ width: 600, pin: { top, centerX: 0 } },
    components: [
      ['Layout', { type: 'grid', columns: 4, spacingX: 28, spacingY: 22, alignY: 'top' }],
    ],
  });

/**
 * Explains an item that gives other items, such as a producer or a box. It fills a whole window.
 */
export const itemDetail = (name: string): NodeData =>
  node(
    name,
    { pin: full },
    node(
      'head',
      { width: 600, height: 160, pin: { top: 72, centerX: 0 } },
      sprite(
        'disc',
        'disc',
        { color: '#F9E6CC', x: -220, width: 150, height: 150 },
        sprite('pale', 'disc', { color: '#FFF8E8', width: 120, height: 120 }),
        node('item_icon', { width: 100, height: 100, components: [['Sprite']] }),
      ),
      sentence('describe', { key: '', size: 27, x: 90, y: 22, width: 420, align: 'left' }),
      sentence('store', { key: '', look: 'soft', x: 90, y: -24, width: 420, align: 'left' }),
    ),
    label('gives', { text: 'chain_gives', size: 30, pin: { top: 240, centerX: 0 } }),
    itemGrid('products', 300),
  );
