import { itemPictures } from '../../../../tables/item-art';
import { miniChains } from '../../../../tables/mini-board';

export const items = itemPictures(miniChains);
