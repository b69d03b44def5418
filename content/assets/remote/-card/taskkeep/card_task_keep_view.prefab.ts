import { button, label, plate, sprite, window } from '../../../../kit';
import { orderRewards, orderSlots } from '../../../../kit/order-card';

const BUTTONS = -190;

/**
 * Asks whether the player wants to keep an order whose time is up. It has no close button, because
 * the order needs an answer.
 */
export const keepExpiredOrderPrompt = window(
  'card_task_keep_view',
  { title: 'card_keep_title', role: 'grape', close: false, height: 560 },
  label('wanted', { text: 'card_keep_wanted', size: 27, look: 'soft', x: -110, y: 178 }),
  label('paid', { text: 'card_keep_paid', size: 27, look: 'soft', x: 180, y: 178 }),
  plate('counter', 'slot/sand', { x: -110, y: 92, width: 330, height: 126 }, orderSlots()),
  sprite('arrow', 'gameassets/-views/mergeline/prefabs/arrow', { x: 92, y: 92 }),
  orderRewards({ x: 180, y: 154, scale: 1.1 }),
  label('message', { size: 33, lines: 2, width: 540, y: -56 }),
  button('cancel_btn', {
    text: 'card_keep_cancel',
    role: 'sky',
    deliberate: true,
    x: -136,
    y: BUTTONS,
  }),
  button('keep_btn', {
    ...{ string: '10', role: 'honey', icon: 'gem-stone', labelName: 'price' },
    ...{ x: 136, y: BUTTONS },
  }),
);
