/*
 * Provides the shared shop front pictures as the atlas for the road map.
 */
import { shopPictures } from '../../../../art/shop-front';

export const shops = shopPictures;
