import { hook } from '../../core/port';
import type { Pack } from './pack-define';

/** Called when the player has tapped a pack's price. Nothing is paid yet. */
export const packPurchaseBegan = hook<(pack: Pack) => void>('giftPacks.purchaseBegan');
