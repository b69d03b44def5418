/*
 * Exposes the pictures of the kitchen puzzles as an atlas.
 */
import { kitchenPuzzlePictures } from '../../../../../art/rooms/kitchen-puzzles';

export const puzzle = kitchenPuzzlePictures;
