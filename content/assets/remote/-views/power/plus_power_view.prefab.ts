import { button, halo, label, sentence, sprite, window } from '../../../../kit';

const spark = (x: number, y: number, size: number) =>
  sprite('spark', 'effect/spark', { x, y, width: size, height: size, color: '#FFC64A' });

/** More energy at once, for diamonds. */
export const plusPowerView = window(
  'plus_power_view',
  { titleKey: 'energy_title', height: 560 },
  halo('halo', 'high-voltage', { y: 86, scale: 1.13 }),
  spark(-86, 142, 34),
  spark(78, 156, 24),
  spark(94, 46, 28),
  label('message', { key: 'energy_question', size: 34, width: 540, y: -62 }),
  sentence('note', { string: '现在 3 点，补满后 103 点', look: 'soft', width: 540, y: -108 }),
  button('wait_btn', { text: 'energy_wait', role: 'sky', width: 236, x: -150, y: -188 }),
  button('free_btn', { text: 'energy_free', width: 260, x: 146, y: -188 }),
  button('diamond_btn', {
    role: 'honey',
    width: 260,
    icon: 'gem-stone',
    iconName: 'fit_diamond',
    labelName: 'price_label',
    string: '补满 10',
    x: 146,
    y: -188,
  }),
);
