/*
 * The square rim that the tutorial's spotlight holds as an asset.
 */
import { plate } from '../../../../kit';

export const rim = plate('rim', 'gameassets/-views/tutorial/textures#rim', {
  width: 120,
  height: 120,
});
