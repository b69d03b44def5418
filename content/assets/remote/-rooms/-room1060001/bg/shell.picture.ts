/*
 * Draws the shell of the living room from its description.
 */
import { livingRoom } from '../../../../../art/rooms/living-room';
import { roomShell } from '../../../../../art/rooms/room-pictures';

export const shell = roomShell(livingRoom);
