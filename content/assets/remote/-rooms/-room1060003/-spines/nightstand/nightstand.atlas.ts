/*
 * Draws the pictures for the nightstand of the bedroom.
 */
import { bedroom } from '../../../../../../art/rooms/bedroom';
import { linePictures } from '../../../../../../art/rooms/line-pictures';

export const nightstand = linePictures(bedroom, 'nightstand');
