/*
 * Builds the warehouse window and attaches the slot prefab to it as a named asset. The VIP shelf
 * and the ordinary grid are stacked by a vertical layout, while the hint, the room label and the
 * sort button are pinned to the window's edges. Both shelves start without slots.
 */
import {
  button,
  full,
  icon,
  label,
  node,
  plate,
  prefab,
  row,
  sentence,
  window,
  withAssets,
} from '../../../../kit';

/**
 * Slots are 112 wide, so five of them with four gaps of 10 fill the shelf's width of 600 exactly.
 * A change to any of these numbers affects the others.
 */
const shelf = {
  ...{ type: 'grid', columns: 5, spacingX: 10, spacingY: 10, alignY: 'top', resize: true },
} as const;

/**
 * The VIP cover is pinned over its whole shelf and starts active, so the row beneath stays covered
 * until code hides it.
 */
const view = window(
  'ware_house_view',
  { title: 'ware_title', width: 690, height: 688 },
  sentence('hint', { text: 'ware_hint', look: 'soft', width: 600, pin: { top: 82, centerX: 0 } }),
  node(
    'shelves',
    {
      ...{ width: 600, pin: { top: 134, centerX: 0 } },
      components: [['Layout', { type: 'vertical', spacingY: 18, alignY: 'top', resize: true }]],
    },
    plate(
      'vip_shelf',
      'card/grape',
      { width: 622, height: 140 },
      row('vip_row', { gap: 10, width: 600, height: 112, y: 4 }),
      plate(
        'vip_cover',
        'card/grape',
        { pin: full },
        icon('crown', 'crown', 66, { x: -240 }),
        label('words', { text: 'ware_vip', size: 27, x: -50, width: 290, align: 'left' }),
        button('vip_unlock_btn', { text: 'ware_vip_open', height: 74, x: 200, width: 170 }),
      ),
    ),
    node('shelf', { width: 600, components: [['Layout', shelf]] }),
  ),
  label('room', {
    ...{ key: 'ware_room', size: 27, align: 'left' },
    ...{ width: 300, pin: { bottom: 66, left: 46 } },
  }),
  button('sort_btn', {
    ...{ role: 'sky', text: 'ware_sort', height: 74, width: 186 },
    pin: { bottom: 46, right: 42 },
  }),
);

/** The warehouse: items that have no room on the board, one in each slot. */
export const wareHouseView = withAssets(
  { ware_grid: prefab('remote/warehouse/prefab/ware_grid') },
  view,
);
