/*
 * Asks whether an order may use stored items, and lists them in a row between the title and the
 * question.
 */
import { button, label, prefab, row, sunkenPanel, window, withAssets } from '../../../../kit';

/**
 * The row starts empty. Three items of 144 with gaps of 28 take 488 of the well's 564, but a
 * fourth would not fit.
 */
const view = window(
  'board_order_view',
  { title: 'board_order_title', titleWidth: 320, height: 540 },
  sunkenPanel('well', { y: 92, width: 564, height: 212 }, row('items', { gap: 28 })),
  label('message', { text: 'board_order_question', size: 33, width: 560, y: -68 }),
  button('cancel_btn', { text: 'board_order_cancel', role: 'sky', x: -136, y: -176 }),
  button('confirm_btn', { text: 'board_order_confirm', x: 136, y: -176 }),
);

/** Asks for confirmation before an order takes items from the warehouse. */
export const takeFromWarehousePrompt = withAssets(
  { board_order_item: prefab('remote/-views/boardorder/board_order_item') },
  view,
);
