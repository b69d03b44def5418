import { prefab, window, withAssets } from '../../../../../kit';
import { itemDetail } from '../../../../../kit/item-detail';

const view = window(
  'custom_box_desc_view',
  { titleKey: 'chain_title', width: 690, height: 700, view: { hideWhenClickMask: true } },
  itemDetail('detail_page'),
);

/** Shows all items that a choice box can offer. */
export const choiceBoxContentsView = withAssets(
  { merge_line_item: prefab('gameassets/-views/mergeline/prefabs/merge_line_item') },
  view,
);
