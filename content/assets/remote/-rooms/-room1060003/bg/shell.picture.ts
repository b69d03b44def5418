/*
 * Draws the shell of the bedroom from its description.
 */
import { bedroom } from '../../../../../art/rooms/bedroom';
import { roomShell } from '../../../../../art/rooms/room-pictures';

export const shell = roomShell(bedroom);
