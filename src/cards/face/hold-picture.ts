import { HeldAssets } from '../../core/assets/held-assets';
import { timers } from '../../engine';
import type { CardData } from '../model/card-data';
import { SingleCardViewPrefabPath } from '../model/card-define';
import { CARD_ART } from './card-resource-loader';

/** Seconds after which a card is shown without its picture, which then fades in. */
const PATIENCE = 3;

/** For what presents one card: it would turn up as an empty frame. The caller releases it. */
export async function holdPicture({ groupId }: CardData): Promise<HeldAssets> {
  const assets = new HeldAssets();
  const loads = [
    assets.load(`${CARD_ART}/${groupId}`, 'atlas'),
    assets.load(SingleCardViewPrefabPath, 'prefab'),
  ];
  await timers.atMost(PATIENCE, Promise.allSettled(loads));
  return assets;
}
