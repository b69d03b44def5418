import { button, halo, label, sentence, sprite, window } from '../../../../kit';

const spark = (x: number, y: number, size: number) =>
  sprite('spark', 'effect/spark', { x, y, width: size, height: size, color: '#FFC64A' });

/** More energy at once, for diamonds. */
export const plusPowerView = window(
  'plus_power_view',
  { titleKey: 'energy_title', height: 620 },
  halo('halo', 'high-voltage', { y: 126, scale: 1.13 }),
  spark(-86, 182, 34),
  spark(78, 196, 24),
  spark(104, 96, 28),
  label('amount', { string: '体力 +100', size: 46, look: 'number', y: 4 }),
  label('message', { key: 'energy_question', size: 33, width: 540, y: -78 }),
  sentence('note', { string: '现在 3 点，补充后 103 点', look: 'soft', width: 540, y: -126 }),
  button('wait_btn', { text: 'energy_wait', role: 'sky', width: 236, x: -150, y: -214 }),
  button('free_btn', { text: 'energy_free', width: 260, x: 146, y: -214 }),
  button('diamond_btn', {
    role: 'honey',
    width: 260,
    icon: 'gem-stone',
    iconName: 'fit_diamond',
    labelName: 'price_label',
    string: '10',
    x: 146,
    y: -214,
  }),
);
