import { icon, label, node, row } from '../../../../kit';

/** Heading of a section in the store. Code adds the goods below it, and sets the height. */
export const storeSection = node(
  'store_section',
  { width: 694, height: 64, anchorY: 1 },
  icon('emblem', 'gem-stone', 48, { x: -318, y: -30 }),
  label('heading', { string: '今日好物', size: 38, align: 'left', x: -136, y: -30, width: 300 }),
  row(
    'clock',
    { gap: 6, align: 'right', x: 190, y: -32, width: 300 },
    icon('clock_icon', 'alarm-clock', 32),
    label('time', { string: '03:12:45后换新', size: 25, look: 'soft' }),
  ),
  node('cards', { y: -64 }),
);
