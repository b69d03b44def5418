import { beachHut } from './beach-hut';
import { bedroom } from './bedroom';
import { kitchen } from './kitchen';
import { livingRoom } from './living-room';
import type { RoomArt } from './room-art';

export const roomArt: readonly RoomArt[] = [livingRoom, kitchen, bedroom, beachHut];
