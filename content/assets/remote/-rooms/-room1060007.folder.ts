/*
 * Gathers the assets of the tea house from its description.
 */
import { roomAssets } from '../../../art/rooms/room-assets';
import { teaHouse } from '../../../art/rooms/tea-house';

export const assets = roomAssets(teaHouse);
