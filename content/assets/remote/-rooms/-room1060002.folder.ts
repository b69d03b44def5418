/*
 * Gathers the assets of the kitchen, together with those of its puzzles.
 */
import { kitchen } from '../../../art/rooms/kitchen';
import { roomAssets } from '../../../art/rooms/room-assets';
import { kitchenPuzzles } from '../../../art/rooms/room-puzzles';

export const assets = roomAssets(kitchen, kitchenPuzzles);
