/*
 * Draws the icons of the living room from its description.
 */
import { livingRoom } from '../../../../../art/rooms/living-room';
import { roomIcons } from '../../../../../art/rooms/room-pictures';

export const icons = roomIcons(livingRoom);
