/*
 * Draws the old house of the story as a separate picture.
 */
import { oldHouse } from '../../../art/story';

export const house = oldHouse();
