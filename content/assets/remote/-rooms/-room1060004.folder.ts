import { bathroom } from '../../../art/rooms/bathroom';
import { roomAssets } from '../../../art/rooms/room-assets';

export const assets = roomAssets(bathroom);
