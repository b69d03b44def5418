/*
 * Draws the plants at the sizes that the fund windows show.
 */
import { largeIcon } from '../../../../art/offer-scene';

export const plants = {
  seedling: largeIcon('potted-plant', 160),
  tree: largeIcon('deciduous-tree', 270),
};
