/*
 * Draws the pictures for the shelf of the living room.
 */
import { linePictures } from '../../../../../../art/rooms/line-pictures';
import { livingRoom } from '../../../../../../art/rooms/living-room';

export const shelf = linePictures(livingRoom, 'shelf');
