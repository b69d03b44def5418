/*
 * Plays the reveal after a merge: the window opens on the card's back, which narrows to an edge,
 * and the face then widens in its place. The whole outcome comes in as a `MergeResult`; nothing is
 * granted here, and the claim button merely closes the window. The final texts and the confetti
 * wait for the turn, because they would give the result away.
 */
import { i18nLabel } from '../../../core/i18n-label';
import { Atlas, Node, registered, Sprite, tween } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import { popUpAndPulseTween, throwConfetti, turnRaysTween } from '../../../ui/reward/celebration';
import { SingleCardView } from '../../face/single-card-view';
import type { MergeResult } from '../wish-merge';
import { showCardBack } from './card-back';

/** Turns over the card that came out of a merge. It is already in the player's album. */
@registered('CardDivinationRewardView')
export class CardDivinationRewardView extends BaseView<MergeResult> {
  private readonly parts = this.needs({
    light: Node,
    rays: Node,
    positive: Node,
    back: Sprite,
    card_back: Atlas,
    confetti: Node,
    title: i18nLabel,
    note: i18nLabel,
    claim_btn: PLButton,
  });
  private readonly face = this.addChildView(new SingleCardView());

  override viewPrefabDirectory(): string {
    return 'remote/-card/divination/reward/prefab';
  }

  protected override onInit(): void {
    this.face.bindNode(this.parts.positive);
    this.parts.claim_btn.onTouchEnd = () => this.close();
    turnRaysTween(this.parts.rays).start();
  }

  protected override onOpen({ card, isWish, isNew }: MergeResult): void {
    const { light, positive, back, card_back, confetti, title, note, claim_btn } = this.parts;
    this.face.setData(card);
    showCardBack(back, card_back, card);
    title.string = 'wish_result';
    note.string = '';
    // The face starts without any width, which hides it until the back has gone.
    positive.scaleX = 0;
    // The back is edge-on after 0.25 + 0.15 = 0.4 seconds, and the face reaches its full width 0.3
    // seconds later. The light goes to 255 for a wish; otherwise it depends on `cardType`, so 0
    // gives 90 and 1 gives 170.
    tween(back.node)
      .delay(0.25)
      .to(0.15, { scaleX: 0 }, { easing: 'sineIn' })
      .call(() => {
        if (isWish) title.string = 'wish_came_true';
        note.string = isNew ? 'wish_result_new' : 'wish_result_again';
        if (isWish || card.isGoldCard()) throwConfetti(confetti);
      })
      .parallel(
        tween(positive).to(0.3, { scaleX: 1 }, { easing: 'backOut' }),
        tween(light).to(0.3, { opacity: isWish ? 255 : 90 + 80 * card.cardType }),
      )
      .start();
    popUpAndPulseTween(claim_btn.node, 0.4).start();
  }
}
