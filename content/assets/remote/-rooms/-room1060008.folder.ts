import { ferry } from '../../../art/rooms/ferry';
import { roomAssets } from '../../../art/rooms/room-assets';

export const assets = roomAssets(ferry);
