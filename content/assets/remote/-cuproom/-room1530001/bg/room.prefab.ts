/*
 * Builds the room prefab from the beach hut's description.
 */
import { beachHut } from '../../../../../art/rooms/beach-hut';
import { roomPrefab } from '../../../../../art/rooms/room-prefab';

export const room = roomPrefab(beachHut);
