/*
 * Draws the rose wall that the rose order card refers to as rose_order#normal_bg.
 */
import { orderCardWall } from '../../../../art/order';
import { roles } from '../../../../art/palette';
import type { Pictures } from '../../../../art/picture';

export const roseOrderPictures: Pictures = {
  normal_bg: orderCardWall({ posts: roles.rose.edge, sky: '#FFBFCE', ground: '#FFF0F3' }),
};
