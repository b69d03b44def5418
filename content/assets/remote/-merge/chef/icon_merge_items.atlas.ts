/*
 * Makes the item pictures for the chains of the chef board.
 */
import { chefChains } from '../../../../tables/chef-board';
import { itemPictures } from '../../../../tables/item-art';

export const chefItemPictures = itemPictures(chefChains);
