import { AssetsManager } from '../../core/assets/assets-manager';
import type { HeldAssets } from '../../core/assets/held-assets';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { Component, type Node, type Prefab, tween } from '../../engine';
import { type Reward, type RewardFace, RewardType } from '../../ui/reward/reward-define';
import { CardController } from '../model/card-controller';
import { SingleCardViewPrefabPath } from '../model/card-define';
import { loadGroupArt } from './load-group-art';
import { SingleCardView } from './single-card-view';

/** With this scale, the card covers the whole reward tile. */
const FACE_SCALE = 0.76;

/** Destroys the card's face together with its node, and releases the art afterwards. */
class FaceOwner extends Component {
  readonly face = new SingleCardView();
  picture: HeldAssets | null = null;

  override onDestroy(): void {
    this.face.vm_destroy();
    this.picture?.release();
    AssetsManager.release(SingleCardViewPrefabPath, 'prefab');
  }
}

async function loadFacePrefab(icon: Node): Promise<Prefab> {
  const prefab = await AssetsManager.instance.loadPrefabAsync(SingleCardViewPrefabPath);
  if (!icon.isValid) AssetsManager.release(SingleCardViewPrefabPath, 'prefab');
  return prefab;
}

/**
 * Replaces the picture and the name on a reward tile with the card that was won. When the card
 * lands, it grows for a moment, more so if it is rare. Returns null if this version of the game
 * doesn't have the card, or if the tile is gone.
 */
export async function showRewardCard(reward: Reward, icon: Node): Promise<RewardFace | null> {
  const card = CardController.instance.getCardData(reward.itemId);
  if (!card) return null;
  const picture = await loadGroupArt(card);
  const load = () => loadFacePrefab(icon);
  const prefab = await retryLoadWhileWanted('The face of a card', load, () => icon.isValid);
  if (!prefab) {
    picture.release();
    return null;
  }
  const node = prefab.instantiate().setScale(FACE_SCALE).setPosition(0, -18);
  icon.addChild(node);
  const owner = node.addComponent(FaceOwner);
  const { face } = owner;
  owner.picture = picture;
  face.bindNode(node);
  face.setData(card);
  const amount = icon.parent?.find('amount');
  if (amount) amount.active = reward.amount > 1;
  return {
    celebrateArrival(chestType) {
      if (!node.isValid) return;
      // Only cards from boxes pay stars.
      if (chestType === RewardType.MAIN_CARD || chestType === RewardType.MATCH_CARD)
        face.showGetStarAnim();
      tween(node)
        .to(0.18, { scale: FACE_SCALE * (1.1 + 0.2 * card.cardType) }, { easing: 'sineOut' })
        .to(0.4, { scale: FACE_SCALE }, { easing: 'backOut' })
        .start();
    },
  };
}
