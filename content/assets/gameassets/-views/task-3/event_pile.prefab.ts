import { label, node, plate, pressable } from '../../../../kit';
import { entranceSize } from '../../../../kit/entrance-card';

/** Lies on the event that is in play, while more of them lie below it. */
export const eventPile = node(
  'event_pile',
  pressable(entranceSize),
  plate(
    'pill',
    'pill/dark',
    { x: -35, y: 14, width: 48, height: 34 },
    // Something can be taken below.
    plate('alert', 'pill/rose', { width: 48, height: 34 }),
    label('count', { size: 24, look: 'number', width: 42 }),
  ),
);
