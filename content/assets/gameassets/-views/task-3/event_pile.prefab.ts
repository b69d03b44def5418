import { label, node, plate, pressable } from '../../../../kit';
import { entranceSize } from '../../../../kit/entrance-card';

/** Covers the card of a live event, and shows how many more of these cards are hidden below it. */
export const eventCardPileCover = node(
  'event_pile',
  pressable(entranceSize),
  plate(
    'pill',
    'pill/dark',
    { x: -35, y: 14, width: 48, height: 34 },
    // Shown if one of the hidden cards has something to claim.
    plate('alert', 'pill/rose', { width: 48, height: 34 }),
    label('count', { size: 24, look: 'number', width: 42 }),
  ),
);
