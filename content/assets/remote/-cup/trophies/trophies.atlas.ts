/*
 * Collects each cup's trophy picture under its cup id.
 */
import { cupLooks } from '../../../../art/cup-looks';
import type { Pictures } from '../../../../art/picture';

export const trophies: Pictures = Object.fromEntries(
  Object.entries(cupLooks).map(([cupId, { trophy }]) => [cupId, trophy]),
);
