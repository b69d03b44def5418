/*
 * Gathers the assets of the courtyard from its description.
 */
import { courtyard } from '../../../art/rooms/courtyard';
import { roomAssets } from '../../../art/rooms/room-assets';

export const assets = roomAssets(courtyard);
