/*
 * Builds the prefab of the living room from its description.
 */
import { livingRoom } from '../../../../../art/rooms/living-room';
import { roomPrefab } from '../../../../../art/rooms/room-prefab';

export const room = roomPrefab(livingRoom);
