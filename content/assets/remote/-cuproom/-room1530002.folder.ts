/*
 * Gathers the room assets that belong to the snow cabin.
 */
import { roomAssets } from '../../../art/rooms/room-assets';
import { snowCabin } from '../../../art/rooms/snow-cabin';

export const assets = roomAssets(snowCabin);
