/*
 * Makes the item pictures for the chains of the cup board.
 */
import { cupChains } from '../../../../tables/cup-board';
import { itemPictures } from '../../../../tables/item-art';

export const cupItemPictures = itemPictures(cupChains);
