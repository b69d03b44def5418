/*
 * Builds the prefab of the kitchen from its description and its puzzles.
 */
import { kitchen } from '../../../../../art/rooms/kitchen';
import { kitchenPuzzles } from '../../../../../art/rooms/kitchen-puzzles';
import { roomPrefab } from '../../../../../art/rooms/room-prefab';

export const room = roomPrefab(kitchen, kitchenPuzzles);
