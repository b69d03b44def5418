/*
 * Draws the icons of the bedroom from its description.
 */
import { bedroom } from '../../../../../art/rooms/bedroom';
import { roomIcons } from '../../../../../art/rooms/room-pictures';

export const icons = roomIcons(bedroom);
