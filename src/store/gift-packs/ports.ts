import { hook } from '../../core/port';
import type { Pack } from './pack-define';

/** The player has tapped a pack's price; nothing is paid yet. */
export const packPurchaseBegan = hook<(pack: Pack) => void>('giftPacks.purchaseBegan');
