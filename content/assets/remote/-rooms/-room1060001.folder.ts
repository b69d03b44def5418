/*
 * Gathers the assets of the living room from its description.
 */
import { livingRoom } from '../../../art/rooms/living-room';
import { roomAssets } from '../../../art/rooms/room-assets';

export const assets = roomAssets(livingRoom);
