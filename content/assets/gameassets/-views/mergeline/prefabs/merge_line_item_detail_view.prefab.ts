import type { NodeData } from '../../../../../../src/engine/assets/format';
import { prefab, window } from '../../../../../kit';
import { itemDetail } from '../../../../../kit/item-detail';

const view = window(
  'merge_line_item_detail_view',
  { titleKey: 'chain_title', width: 690, height: 700, view: { hideWhenClickMask: true } },
  itemDetail('detail_page'),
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
