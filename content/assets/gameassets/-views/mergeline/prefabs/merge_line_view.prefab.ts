import {
  button,
  full,
  heading,
  label,
  node,
  prefab,
  row,
  sentence,
  smallButton,
  sunkenPanel,
  window,
  withAssets,
} from '../../../../../kit';
import { itemDetail, itemGrid } from '../../../../../kit/item-detail';

const view = window(
  'merge_line_view',
  { titleKey: 'chain_title', width: 690, height: 800, view: { hideWhenClickMask: true } },
  node(
    'chain_page',
    { pin: full },
    itemGrid('cells', 84),
    node(
      'sources',
      { width: 630, height: 180, pin: { bottom: 132, centerX: 0 } },
      sunkenPanel(
        'source_well',
        { width: 630, height: 170 },
        heading('source_title', 'magnifying-glass-tilted-left', {
          ...{ text: 'UI_source', x: -228, width: 130 },
        }),
        row('source_cells', { x: 112, width: 440, gap: 8, scale: 0.7 }),
      ),
    ),
    label('about_name', { key: '', size: 30, pin: { bottom: 84, centerX: 0 } }),
    sentence('about', { key: '', look: 'soft', width: 600, pin: { bottom: 44, centerX: 0 } }),
    button('sale_btn', {
      ...{ role: 'rose', height: 74, width: 500, icon: 'alarm-clock', labelName: 'sale_time' },
      ...{ string: '商店特价 还剩03:12:45', pin: { bottom: -52, centerX: 0 }, active: false },
    }),
  ),
  { ...itemDetail('detail_page'), active: false },
  smallButton('back_btn', 'back', { pin: { top: -22, left: -22 }, active: false }),
);

/** Shows all items of a chain, from the first to the highest. */
export const mergeLineView = withAssets(
  { merge_line_item: prefab('gameassets/-views/mergeline/prefabs/merge_line_item') },
  view,
);
