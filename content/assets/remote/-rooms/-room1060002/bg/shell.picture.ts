/*
 * Draws the shell of the kitchen from its description.
 */
import { kitchen } from '../../../../../art/rooms/kitchen';
import { roomShell } from '../../../../../art/rooms/room-pictures';

export const shell = roomShell(kitchen);
