/*
 * Gathers the assets of the bathroom, together with those of its puzzles.
 */
import { bathroom } from '../../../art/rooms/bathroom';
import { roomAssets } from '../../../art/rooms/room-assets';
import { bathroomPuzzles } from '../../../art/rooms/room-puzzles';

export const assets = roomAssets(bathroom, bathroomPuzzles);
