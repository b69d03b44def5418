import { chefChains } from '../../../../tables/chef-board';
import { itemPictures } from '../../../../tables/item-art';

export const items = itemPictures(chefChains);
