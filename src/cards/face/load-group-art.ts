import { HeldAssets } from '../../core/assets/held-assets';
import { timers } from '../../engine';
import type { CardData } from '../model/card-data';
import { SingleCardViewPrefabPath } from '../model/card-define';
import { CARD_ART } from './card-resource-loader';

/**
 * Seconds after which a card is shown even if its picture hasn't loaded. The picture then fades in
 * later.
 */
const ART_TIMEOUT = 3;

/**
 * Loads the art of the card's group before the card is presented, because the card would otherwise
 * appear as an empty frame. The caller must release the art.
 */
export async function loadGroupArt({ groupId }: Pick<CardData, 'groupId'>): Promise<HeldAssets> {
  const assets = new HeldAssets();
  const loads = [
    assets.load(`${CARD_ART}/${groupId}`, 'atlas'),
    assets.load(SingleCardViewPrefabPath, 'prefab'),
  ];
  await timers.withTimeout(ART_TIMEOUT, Promise.allSettled(loads));
  return assets;
}
