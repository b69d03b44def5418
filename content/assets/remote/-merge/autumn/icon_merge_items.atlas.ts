/*
 * Makes the item pictures for the chains of the mid-autumn board.
 */
import { itemPictures } from '../../../../tables/item-art';
import { miniChains } from '../../../../tables/mid-autumn-board';

export const moonItemPictures = itemPictures(miniChains);
