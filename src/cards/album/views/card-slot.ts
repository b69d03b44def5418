import { Entry } from '../../../core/entry';
import { fade, Label, Node, tween, tweens } from '../../../engine';
import { ChildView } from '../../../ui';
import { SingleCardView } from '../../face/single-card-view';
import { CardController } from '../../model/card-controller';
import type { CardData } from '../../model/card-data';
import { cardMarket, MarketEntry } from '../../model/ports';
import { GiveCardViewController } from '../album-windows';

/** The place of one card on the page of its group. */
export class CardSlot extends ChildView {
  private readonly parts = this.needs({ face: Node, energy: Node, energy_count: Label });
  private readonly face = this.addChildView(new SingleCardView());

  get card(): CardData | null {
    return this.face.cardData;
  }

  protected override onInit(): void {
    this.face.bindNode(this.parts.face);
    this.face.showsBackIfMissing = true;
    this.addClickEventListener(this.node, () => this.claimEnergyOrOpenWindow());
  }

  setData(card: CardData | null | undefined): void {
    const seconds = card && card === this.card ? undefined : 0;
    this.node.active = !!card;
    this.face.setData(card);
    fade(this.parts.energy, !!card?.canReward(), seconds);
    this.parts.energy_count.string = `+${card?.powerReward}`;
  }

  flipIn(delay: number): void {
    const { node } = this;
    tweens.stopAllOf(node);
    node.setScale(1).scaleX = 0;
    tween(node).delay(delay).to(0.2, { scaleX: 1 }, { easing: 'backOut' }).start();
  }

  /** Turns the card over after `delay` seconds, and shows another one. */
  flipTo(card: CardData | undefined, delay: number): void {
    const { node } = this;
    tweens.stopAllOf(node);
    tween(node)
      .delay(delay)
      .to(0.08, { scaleX: 0 }, { easing: 'sineIn' })
      .call(() => this.setData(card))
      .to(0.2, { scaleX: 1 }, { easing: 'backOut' })
      .start();
  }

  /**
   * Claims the energy of a new card. If there is no energy to claim, offers a missing card in the
   * market if possible, or else shows the card enlarged.
   */
  claimEnergyOrOpenWindow(): void {
    const { card } = this;
    if (!card) return;
    const cards = CardController.instance;
    const from = this.node.worldPosition;
    if (cards.claimCardEnergy(card, from)) {
      this.setData(card);
      tween(this.parts.face)
        .to(0.1, { scale: 1.12 })
        .to(0.25, { scale: 1 }, { easing: 'backOut' })
        .start();
    } else if (card.isLocked() && card.matchId === cards.curMatchId && cardMarket.isOpen()) {
      cardMarket.show(MarketEntry.MissingCard, [card]);
    } else Entry.require(GiveCardViewController).showView({ card, from, place: this.node });
  }
}
