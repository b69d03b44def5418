/*
 * The round counterpart of `rim`, also held by the tutorial's spotlight.
 */
import { sprite } from '../../../../kit';

export const roundRim = sprite('round_rim', 'gameassets/-views/tutorial/textures#round_rim', {
  width: 132,
  height: 132,
});
