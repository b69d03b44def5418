import { ageRatingBadge } from '../age-mark';
import { osmanthusBranch } from '../backdrop';
import { barFilling, barTrack } from '../bar';
import { button } from '../button';
import { blossom } from '../effects';
import { checkBox } from '../form';
import { iconPicture } from '../icon-picture';
import { logo } from '../logo';
import type { Pictures } from '../picture';
import { ribbon } from '../ribbon';
import { stallPictures } from '../stall';

/**
 * Everything that the loading screen shows, even if other atlases contain it as well. This screen
 * appears first and can't wait for another atlas.
 */
export const loadingPictures: Pictures = {
  logo: logo(),
  branch: osmanthusBranch(),
  blossom: { width: 28, height: 28, svg: blossom(14, 14, 1, '#FFC445', '#FFEFB7') },
  tagline: ribbon('rose', 400),
  'bar/track': barTrack(),
  'bar/honey': barFilling('honey'),
  walker: iconPicture('panda'),
  'button/jade': button('jade', 104),
  'button/sky': button('sky', 88),
  'check/on': checkBox(true),
  'check/off': checkBox(false),
  age: ageRatingBadge(),
  ...stallPictures,
};
