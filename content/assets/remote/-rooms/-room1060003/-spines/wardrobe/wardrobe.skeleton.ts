/*
 * Builds the skeleton that belongs to the wardrobe in the bedroom.
 */
import { bedroom } from '../../../../../../art/rooms/bedroom';
import { lineSkeleton } from '../../../../../../art/rooms/line-skeleton';

export const wardrobe = lineSkeleton(bedroom, 'wardrobe');
