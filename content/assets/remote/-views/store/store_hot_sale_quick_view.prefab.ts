/*
 * Builds the window that offers one store card: a banner, three perk lines and an area at the
 * bottom for buying. That area holds buy_btn, the row of durations and the owned note in nearly
 * the same place, and only buy_btn starts active.
 */
import { button, card, column, icon, label, row, sprite, textPill, window } from '../../../../kit';
import { bannerScene } from '../../../../kit/store';

/**
 * The index becomes part of the node's name, from perk_0 to perk_2. Three cards of 96 and two gaps
 * of 10 fill the column's height of 308 exactly.
 */
const perk = (index: number) =>
  card(
    `perk_${index}`,
    { width: 618, height: 96 },
    sprite('disc', 'disc', { x: -252, y: 3, width: 76, height: 76, color: '#FFF0CF' }),
    icon('picture', 'gem-stone', 58, { x: -252, y: 3 }),
    label('text', { string: '', size: 29, align: 'left', x: 44, y: 3, width: 490 }),
  );

/**
 * The name also selects the text key and names the button, so 'week' gives card_vip_week and
 * week_btn. Only the month gets the honey tint and the advice pill.
 */
const length = (name: 'week' | 'month' | 'year') =>
  card(
    name,
    { tint: name === 'month' ? 'honey' : 'white', width: 198, height: 164 },
    label('days', { text: `card_vip_${name}`, size: 33, y: 40 }),
    button(`${name}_btn`, { role: 'honey', height: 74, width: 170, string: '￥30', y: -28 }),
    ...(name === 'month'
      ? [textPill('advice', { role: 'rose', text: 'card_advised', width: 76, x: 56, y: 80 })]
      : []),
  );

/** Sells a single store card. For the VIP card, players can choose between three durations. */
export const storeCardOfferView = window(
  'store_hot_sale_quick_view',
  { title: 'store_tab_cards', width: 690, height: 900 },
  bannerScene(
    { y: 262, scale: 0.89 },
    label('slogan', { string: '', size: 48, look: 'number', lines: 2, x: 110, y: 34, width: 420 }),
    label('term', { string: '', size: 29, look: 'number', x: 110, y: -72, width: 420 }),
  ),
  column('perks', { gap: 10, y: -34, width: 618, height: 308 }, ...[0, 1, 2].map(perk)),
  row(
    'lengths',
    { gap: 12, y: -310, active: false },
    length('week'),
    length('month'),
    length('year'),
  ),
  button('buy_btn', {
    role: 'honey',
    height: 104,
    width: 400,
    labelName: 'price',
    string: '￥1',
    y: -306,
  }),
  row(
    'owned',
    { gap: 10, y: -306, active: false },
    sprite('tick', 'badge/tick', { scale: 1.3 }),
    label('owned_text', { text: 'card_owned', size: 38 }),
  ),
);
