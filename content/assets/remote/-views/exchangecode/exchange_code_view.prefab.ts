/*
 * Lets the player type a gift code and redeem it, with a message between the field and the button.
 * The field takes its maximum length from the code format, so the two can't drift apart.
 */
import { MAX_MESSAGE_LENGTH } from '../../../../../src/activities/exchange-code/code-format';
import { button, greetingBanner, label, plate, textField, window } from '../../../../kit';

/**
 * The message plate starts hidden. It is laid out large and scaled by 0.6, so it appears 432 wide
 * with text of size 27.
 */
export const exchangeCodeView = window(
  'exchange_code_view',
  { title: 'cdkey_title', titleWidth: 240, height: 620, view: { destroyWhenClose: true } },
  greetingBanner({
    role: 'grape',
    npcs: ['npc7'],
    prop: 'admission-tickets',
    text: 'cdkey_clerk',
    width: 572,
    y: 140,
  }),
  textField('editbox', {
    width: 540,
    height: 88,
    hint: { text: 'cdkey_hint' },
    maxLength: MAX_MESSAGE_LENGTH,
    y: -52,
  }),
  plate(
    'prompt_bg',
    'card/white',
    { width: 720, height: 96, scale: 0.6, color: '#FFD9E0', y: -132, active: false },
    label('prompt', { size: 45, width: 660, y: 4 }),
  ),
  button('reward_btn', { text: 'cdkey_redeem', y: -218 }),
);
