import { kitchen } from '../../../../../art/rooms/kitchen';
import { roomPrefab } from '../../../../../art/rooms/room-prefab';

export const room = roomPrefab(kitchen);
