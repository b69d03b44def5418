/*
 * Gathers the assets of the bedroom from its description.
 */
import { bedroom } from '../../../art/rooms/bedroom';
import { roomAssets } from '../../../art/rooms/room-assets';

export const assets = roomAssets(bedroom);
