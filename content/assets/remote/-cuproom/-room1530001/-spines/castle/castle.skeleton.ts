/*
 * Builds the skeleton for the castle in the beach hut.
 */
import { beachHut } from '../../../../../../art/rooms/beach-hut';
import { lineSkeleton } from '../../../../../../art/rooms/line-skeleton';

export const castle = lineSkeleton(beachHut, 'castle');
