import { icon, label, orderCard, plate } from '../../../../kit';

/** The clock stands where the deliver button comes. */
export const matchCardTaskBottom = orderCard(
  'match_card_task_bottom',
  icon('sign', 'cherry-blossom', 58, { y: 106, angle: 16, pin: { left: -8 } }),
  plate(
    'clock',
    'pill/dark',
    { width: 150, height: 52, scale: 0.72, y: -6, pin: { right: -2 } },
    label('time_label', { string: '00:00', size: 32, look: 'pale', width: 128 }),
  ),
);
