/*
 * A chip for a region. The chosen state covers the normal one, so both name labels need the same
 * text.
 */
import { label, plate, pressable } from '../../../../../kit';

const size = { width: 164, height: 74 };

export const regionChip = plate(
  'region_chip',
  'card/white',
  pressable(size),
  label('name', { size: 29, y: 4, width: 140 }),
  plate(
    'chosen',
    'tabs/page-on',
    { ...size, active: false },
    label('name', { size: 29, look: 'jade', y: 4, width: 140 }),
  ),
);
