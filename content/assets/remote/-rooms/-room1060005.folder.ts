/*
 * Gathers the assets of the study from its description.
 */
import { roomAssets } from '../../../art/rooms/room-assets';
import { study } from '../../../art/rooms/study';

export const assets = roomAssets(study);
