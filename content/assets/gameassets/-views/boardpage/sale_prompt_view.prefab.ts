import { button, label, node, sprite, window } from '../../../../kit';

/** Asks for confirmation before the player sells an item or spends many diamonds. */
export const saleOrPaymentPrompt = window(
  'sale_prompt_view',
  { titleKey: 'UI_sell_title', height: 540 },
  sprite(
    'halo',
    'disc',
    { color: '#F9E6CC', width: 184, height: 184, y: 106 },
    sprite('disc', 'disc', { color: '#FFF8E8' }),
    node('item_icon', { width: 116, height: 116, components: [['Sprite']] }),
  ),
  label('message', { key: 'UI_sell_remind', size: 33, lines: 2, width: 540, y: -48 }),
  button('cancel_btn', { role: 'sky', text: 'sell_cancel', x: -136, y: -186 }),
  button('sell_btn', { role: 'rose', text: 'sell_confirm', x: 136, y: -186 }),
  button('pay_btn', {
    ...{ role: 'honey', icon: 'gem-stone', key: 'sell_price', labelName: 'pay_price' },
    ...{ x: 136, y: -186 },
  }),
);
