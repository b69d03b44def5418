/*
 * Gathers the assets of the flower shop from its description.
 */
import { flowerShop } from '../../../art/rooms/flower-shop';
import { roomAssets } from '../../../art/rooms/room-assets';

export const assets = roomAssets(flowerShop);
