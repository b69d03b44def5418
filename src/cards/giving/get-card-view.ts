import { AudioPath } from '../../core/audio-path';
import { Node, registered, tween, uiSound } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { throwConfetti } from '../../ui/reward/celebration';
import { SingleCardView } from '../face/single-card-view';
import type { CardData } from '../model/card-data';

const CARD_SCALE = 1.5;

/** Shows a card that a friend has given. It is already in the player's album. */
@registered('GetCardView')
export class GetCardView extends BaseView<CardData> {
  private readonly parts = this.needs({
    card: Node,
    rays: Node,
    confetti: Node,
    claim_btn: PLButton,
  });
  private readonly face = new SingleCardView();

  override viewPrefabDirectory(): string {
    return 'remote/-card/getcard';
  }

  protected override onInit(): void {
    this.addChildView(this.face).bindNode(this.parts.card);
    this.parts.claim_btn.onTouchEnd = () => this.close();
  }

  protected override onOpen(card: CardData): void {
    const { card: node, rays, confetti } = this.parts;
    this.face.setData(card);
    uiSound.play(AudioPath.WILD_CARD_SHOW);
    rays.angle = 0;
    tween(rays).to(6, { angle: -90 }, { easing: 'sineOut' }).start();
    tween(node.setScale(0, CARD_SCALE))
      .delay(0.2)
      // The chime in this sound begins a third of a second after its start, when the card faces the
      // player.
      .call(() => uiSound.play(AudioPath.SET_COMPLETED))
      .to(0.35, { scaleX: CARD_SCALE }, { easing: 'backOut' })
      .call(() => throwConfetti(confetti))
      .start();
  }

  protected override onClose(): void {
    this.face.clear();
  }
}
