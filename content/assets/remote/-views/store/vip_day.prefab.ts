import { card, icon, label, plate, sprite, textPill } from '../../../../kit';

/** One day in the calendar of the VIP card's daily rewards. */
export const vipDay = card(
  'vip_day',
  { width: 110, height: 120, components: [['PLButton', { deliberate: true }]] },
  plate('today', 'card/mint', { width: 110, height: 120, active: false }),
  label('date', { string: '12/26', size: 24, look: 'soft', y: 38 }),
  icon('gift', 'wrapped-gift', 60, { y: -10 }),
  sprite('tick', 'badge/tick', { x: 24, y: -26, active: false }),
  sprite('lock', 'badge/lock', { x: 28, y: -28, scale: 0.8, active: false }),
  textPill('make_up', { text: 'vip_make_up', width: 92, y: -38, active: false }),
);
