import type { NodeData } from '../../src/engine/assets/format';
import { type Place, withComponent } from './node';
import { frame, icon } from './picture';

/** What objects are paid with in the module on the screen. */
export const buildStarIcon = (name: string, size: number, place: Place): NodeData =>
  icon(
    name,
    'star',
    size,
    withComponent(place, 'BuildStarIcon', { star: frame('icon/star'), cupStar: frame('res_18') }),
  );
