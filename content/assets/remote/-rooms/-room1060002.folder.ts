import { kitchen } from '../../../art/rooms/kitchen';
import { kitchenPuzzles } from '../../../art/rooms/kitchen-puzzles';
import { roomAssets } from '../../../art/rooms/room-assets';

export const assets = roomAssets(kitchen, kitchenPuzzles);
