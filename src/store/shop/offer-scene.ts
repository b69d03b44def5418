import { Atlas, Label, type Node, Sprite, tween } from '../../engine';
import { ChildView } from '../../ui';
import { findParts } from '../../ui/parts';
import { setRewardPicture } from '../../ui/reward/reward-manager';
import type { OfferLook, Perk } from './offer';

/** The coloured background of an offer, with an NPC who holds its emblem. */
export class OfferScene extends ChildView {
  private readonly parts = this.needs({
    ground: Sprite,
    body: Sprite,
    head: Sprite,
    emblem: Sprite,
    store: Atlas,
    npcs: Atlas,
  });

  showLook({ role, npc, emblem }: OfferLook): void {
    const { parts } = this;
    parts.ground.frame = parts.store.frame(`banner/${role}`);
    parts.body.frame = parts.npcs.frame(`${npc}/body`);
    parts.head.frame = parts.npcs.frame(`${npc}/head`);
    parts.emblem.frame = parts.store.frame(emblem);
    tween(parts.emblem.node.setScale(0.4))
      .delay(0.1)
      .to(0.3, { scale: 1 }, { easing: 'backOut' })
      .start();
  }

  /**
   * Shows one perk on each child of `tiles`. A child needs a sprite "picture" and a label "text".
   */
  showPerks(tiles: Node, perks: readonly Perk[]): void {
    for (const [index, tile] of tiles.children.entries()) {
      const perk = perks[index];
      tile.active = perk !== undefined;
      if (!perk) continue;
      const { picture, text } = perk;
      const parts = findParts(tile, { picture: Sprite, text: Label }, 'A tile');
      const isFrame = typeof picture === 'string';
      void setRewardPicture(parts.picture, isFrame ? null : picture);
      if (isFrame) parts.picture.frame = this.parts.store.frame(picture);
      parts.text.string = text;
    }
  }
}
