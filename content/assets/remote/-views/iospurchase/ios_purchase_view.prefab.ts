/*
 * Lays out a payment window with a price and two alternative lists of numbered steps, each with
 * one button below. The two lists lie in the same place, and `link` starts inactive, so `service`
 * shows first.
 */
import { button, card, icon, iconOnDisc, label, node, sprite, window } from '../../../../kit';

type Step = readonly [picture: string, text: string];

/**
 * Cards are 114 apart and 104 high, which leaves a gap of 10: indexes 0, 1 and 2 go to y 66, -48
 * and -162.
 */
const step = ([picture, text]: Step, index: number) =>
  card(
    'step',
    { width: 552, height: 104, y: 66 - index * 114 },
    sprite(
      'disc',
      'disc',
      { color: '#FFC94D', width: 48, height: 48, x: -228, y: 3 },
      label('number', { string: String(index + 1), size: 30, look: 'number' }),
    ),
    icon('icon', picture, 64, { x: -156, y: 3 }),
    label('words', { text, size: 30, align: 'left', width: 360, x: 76, y: 3 }),
  );

/**
 * Adds a shared last step, so two given steps make three cards. The third ends at y -214; a fourth
 * would reach -328 and run into the button at -298.
 */
const way = (name: string, steps: readonly Step[], [buttonName, text]: Step) =>
  node(
    name,
    name === 'link' ? { active: false } : {},
    ...[...steps, ['wrapped-gift', 'ios_pay_back'] as const].map(step),
    button(buttonName, { text, width: 400, y: -298 }),
  );

export const iosPurchaseView = window(
  'ios_purchase_view',
  { title: 'ios_pay_title', role: 'sky', height: 780, view: { viewLayer: 5 } },
  iconOnDisc('halo', 'shopping-bags', { x: -170, y: 226, scale: 0.9 }),
  label('price', { string: '应付 ￥6', size: 54, look: 'honey', width: 340, x: 96, y: 226 }),
  way(
    'link',
    [
      ['clipboard', 'ios_pay_link_1'],
      ['mobile-phone', 'ios_pay_link_2'],
    ],
    ['copy_btn', 'ios_pay_copy'],
  ),
  way(
    'service',
    [
      ['headphone', 'ios_pay_service_1'],
      ['speech-balloon', 'ios_pay_service_2'],
    ],
    ['go_btn', 'ios_pay_go'],
  ),
);
