/*
 * Draws the icons that belong to the beach hut room.
 */
import { beachHut } from '../../../../../art/rooms/beach-hut';
import { roomIcons } from '../../../../../art/rooms/room-pictures';

export const icons = roomIcons(beachHut);
