/*
 * Builds the market window: a countdown and a note above a sunken shelf with the card table, then
 * a summary and a buy button. The table is 544 wide, the same as a market row, so both must change
 * together.
 */
import { button, countdown, label, prefab, sunkenPanel, window } from '../../../../kit';
import { cardTable } from '../../../../kit/album';
import { withAssets } from '../../../../kit/node';

export const marketView = withAssets(
  { market_row: prefab('remote/-card/market/market_row') },
  window(
    'market_view',
    { title: 'card_market_title', role: 'jade', height: 1040, view: { destroyWhenClose: true } },
    countdown('countdown', { y: 418 }),
    label('note', { key: 'card_market_note', size: 30, width: 570, y: 358 }),
    sunkenPanel(
      'shelf',
      { y: 8, width: 580, height: 630 },
      cardTable('cards', { width: 544, height: 606 }),
    ),
    label('summary', { size: 30, width: 570, y: -346 }),
    button('buy_btn', { string: '￥6', role: 'honey', labelName: 'price', y: -430 }),
  ),
);
