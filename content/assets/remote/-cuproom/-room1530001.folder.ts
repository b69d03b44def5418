/*
 * Gathers the room assets that belong to the beach hut.
 */
import { beachHut } from '../../../art/rooms/beach-hut';
import { roomAssets } from '../../../art/rooms/room-assets';

export const assets = roomAssets(beachHut);
