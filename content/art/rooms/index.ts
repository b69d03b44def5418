/*
 * Gathers the art of eleven rooms into one read-only list, which follows an order of its own.
 */
import { bathroom } from './bathroom';
import { beachHut } from './beach-hut';
import { bedroom } from './bedroom';
import { courtyard } from './courtyard';
import { ferry } from './ferry';
import { flowerShop } from './flower-shop';
import { kitchen } from './kitchen';
import { livingRoom } from './living-room';
import type { RoomArt } from './room-art';
import { snowCabin } from './snow-cabin';
import { study } from './study';
import { teaHouse } from './tea-house';

/**
 * The annotation checks that each entry is a complete `RoomArt`.
 */
export const roomArt: readonly RoomArt[] = [
  livingRoom,
  kitchen,
  bedroom,
  bathroom,
  study,
  flowerShop,
  teaHouse,
  ferry,
  courtyard,
  beachHut,
  snowCabin,
];
