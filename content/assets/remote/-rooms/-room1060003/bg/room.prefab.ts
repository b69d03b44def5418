/*
 * Builds the prefab of the bedroom from its description.
 */
import { bedroom } from '../../../../../art/rooms/bedroom';
import { roomPrefab } from '../../../../../art/rooms/room-prefab';

export const room = roomPrefab(bedroom);
