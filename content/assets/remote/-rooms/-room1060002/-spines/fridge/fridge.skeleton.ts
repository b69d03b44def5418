/*
 * Builds the skeleton that belongs to the fridge in the kitchen.
 */
import { kitchen } from '../../../../../../art/rooms/kitchen';
import { lineSkeleton } from '../../../../../../art/rooms/line-skeleton';

export const fridge = lineSkeleton(kitchen, 'fridge');
