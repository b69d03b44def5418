/*
 * Maps each entrance look to its color role, the second entry of its tuple.
 */
import { entranceLooks } from '../../../../../art/entrance-looks';

export const entranceColorRoles = Object.fromEntries(
  Object.entries(entranceLooks).map(([look, [, role]]) => [look, role]),
);
