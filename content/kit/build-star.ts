import type { NodeData } from '../../src/engine/assets/format';
import { type Place, withComponent } from './node';
import { frame, icon } from './picture';

/**
 * Icon of the resource that pays for furniture: a star, or the cup's own star while the player is
 * in a cup.
 */
export const buildStarIcon = (name: string, size: number, place: Place): NodeData =>
  icon(
    name,
    'star',
    size,
    withComponent(place, 'BuildStarIcon', { star: frame('icon/star'), cupStar: frame('res_18') }),
  );
