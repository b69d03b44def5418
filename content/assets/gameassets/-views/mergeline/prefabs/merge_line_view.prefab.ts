import type { NodeData } from '../../../../../../src/engine/assets/format';
import { heading, label, node, prefab, row, sentence, well, window } from '../../../../../kit';

const grid = { type: 'grid', columns: 4, spacingX: 28, spacingY: 22, alignY: 'top' } as const;

const view = window(
  'merge_line_view',
  { titleKey: 'chain_title', width: 690, height: 800, view: { hideWhenClickMask: true } },
  node('cells', { width: 600, pin: { top: 72, centerX: 0 }, components: [['Layout', grid]] }),
  node(
    'sources',
    { width: 630, height: 180, pin: { bottom: 132, centerX: 0 } },
    well(
      'source_well',
      { width: 630, height: 170 },
      heading('source_title', 'magnifying-glass-tilted-left', {
        ...{ text: 'UI_source', x: -228, width: 130 },
      }),
      row('source_cells', { x: 88, width: 440, gap: 14, scale: 0.82 }),
    ),
  ),
  label('about_name', { key: '', size: 30, pin: { bottom: 84, centerX: 0 } }),
  sentence('about', {
    ...{ key: '', look: 'soft', width: 600, pin: { bottom: 44, centerX: 0 } },
  }),
);

/** A chain from its first thing to its last. */
export const mergeLineView: NodeData = {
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
