/*
 * Each export of main-chains is passed on, so it must be a chain.
 */
import { itemPictures } from '../../../../tables/item-art';
import * as mainChains from '../../../../tables/main-chains';

export const mainItemPictures = itemPictures(Object.values(mainChains));
