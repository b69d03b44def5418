import type { NodeData } from '../../../../../../src/engine/assets/format';
import { label, node, prefab, sentence, sprite, window } from '../../../../../kit';

const grid = { type: 'grid', columns: 4, spacingX: 28, spacingY: 22, alignY: 'top' } as const;

const view = window(
  'merge_line_item_detail_view',
  { titleKey: 'chain_title', width: 690, height: 700, view: { hideWhenClickMask: true } },
  node(
    'head',
    { width: 600, height: 160, pin: { top: 62, centerX: 0 } },
    sprite(
      'disc',
      'disc',
      { color: '#F9E6CC', x: -220, width: 150, height: 150 },
      sprite('pale', 'disc', { color: '#FFF8E8', width: 120, height: 120 }),
      node('item_icon', { width: 100, height: 100, components: [['Sprite']] }),
    ),
    sentence('about', { key: '', x: 80, y: 30, width: 400, lines: 2, align: 'left' }),
    sentence('store', {
      ...{ key: 'chain_store', look: 'soft', x: 80, y: -38, width: 400, lines: 2, align: 'left' },
    }),
  ),
  label('gives', { text: 'chain_gives', size: 30, pin: { top: 236, centerX: 0 } }),
  node('cells', { width: 600, pin: { top: 296, centerX: 0 }, components: [['Layout', grid]] }),
);

/** What comes out of a producer or a box. */
export const mergeLineItemDetailView: NodeData = {
  ...view,
  components: [
    ...(view.components ?? []),
    [
      'AssetHolder',
      {
        assets: {
          merge_line_item: prefab('gameassets/-views/mergeline/prefabs/merge_line_item'),
        },
      },
    ],
  ],
};
