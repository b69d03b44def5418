/*
 * Draws the pictures for the fridge of the kitchen.
 */
import { kitchen } from '../../../../../../art/rooms/kitchen';
import { linePictures } from '../../../../../../art/rooms/line-pictures';

export const fridge = linePictures(kitchen, 'fridge');
