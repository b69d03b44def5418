/*
 * One row of the prize table: places, then an empty line for the prizes.
 */
import { card, label, node } from '../../../../../kit';

export const prizeRow = card(
  'prize_row',
  { width: 600, height: 100 },
  label('places', { size: 31, x: -204, y: 4, width: 160 }),
  node('line', { x: 86, y: 5, width: 400, height: 84 }),
);
