/*
 * Draws the icons of the kitchen from its description.
 */
import { kitchen } from '../../../../../art/rooms/kitchen';
import { roomIcons } from '../../../../../art/rooms/room-pictures';

export const icons = roomIcons(kitchen);
