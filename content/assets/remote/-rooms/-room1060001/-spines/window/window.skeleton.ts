/*
 * Builds the skeleton that belongs to the living room's window.
 */
import { lineSkeleton } from '../../../../../../art/rooms/line-skeleton';
import { livingRoom } from '../../../../../../art/rooms/living-room';

export const window = lineSkeleton(livingRoom, 'window');
