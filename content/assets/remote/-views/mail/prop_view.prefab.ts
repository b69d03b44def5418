/*
 * Lays out a small reward tile with icon and amount; its tick starts inactive.
 */
import { icon, label, plate, sprite } from '../../../../kit';

export const smallRewardTile = plate(
  'prop_view',
  'tile/reward',
  { width: 112, height: 112 },
  icon('icon', 'wrapped-gift', 76, { y: 8 }),
  label('amount', { size: 30, look: 'number', y: -34 }),
  sprite('tick', 'badge/tick', { x: 44, y: 44, active: false }),
);
