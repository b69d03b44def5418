/*
 * Draws the shell of the beach hut as one picture.
 */
import { beachHut } from '../../../../../art/rooms/beach-hut';
import { roomShell } from '../../../../../art/rooms/room-pictures';

export const shell = roomShell(beachHut);
