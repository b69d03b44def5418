/*
 * Gathers the assets of the ferry and its puzzles.
 */
import { ferry } from '../../../art/rooms/ferry';
import { roomAssets } from '../../../art/rooms/room-assets';
import { ferryPuzzles } from '../../../art/rooms/room-puzzles';

export const assets = roomAssets(ferry, ferryPuzzles);
