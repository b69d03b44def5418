/*
 * Draws the pictures for the hut in the beach hut room.
 */
import { beachHut } from '../../../../../../art/rooms/beach-hut';
import { linePictures } from '../../../../../../art/rooms/line-pictures';

export const hut = linePictures(beachHut, 'hut');
