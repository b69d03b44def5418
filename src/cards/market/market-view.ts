/*
 * Shows the season's missing cards in rows of three and sells the ones the player picks. `chosen`
 * is the state that everything shares: `toggleCard` replaces it, `updateChoice` carries it to the
 * cards, the summary and the price, and `buyAndClose` pays for it. The row filler reads it too, so
 * `onOpen` sets it before it shows the rows. A check each second updates the countdown and closes
 * the window once the market is no longer open.
 */
import { AudioPath } from '../../core/audio-path';
import { i18nLabel } from '../../core/i18n-label';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { Label, Node, Prefab, registered, setGrey, type Tween, tween, uiSound } from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { BaseView, ChildView, PLButton, PLTableView } from '../../ui';
import { createTableFiller } from '../../ui/row-table';
import { SingleCardView } from '../face/single-card-view';
import { CardController } from '../model/card-controller';
import type { CardData } from '../model/card-data';
import { MarketEntry } from '../model/ports';
import { MarketController } from './market-controller';
import { MAX_CARDS, marketOfferFor } from './market-offer';

interface MarketOpening {
  readonly type: MarketEntry;
  /** Cards that are already chosen when the market opens. */
  readonly cardDatas: readonly CardData[];
}

/**
 * Each row of the prefab needs at least this many places, because a card without a place would not
 * be shown.
 */
const COLUMNS = 3;
const ROW_HEIGHT = 264;
const SHELF_SCALE = 0.78;
const CHOSEN_SCALE = 0.86;

/** Cards that aren't chosen are smaller, so that the player sees the choice at a glance. */
const scaleOf = (isChosen: boolean): number => (isChosen ? CHOSEN_SCALE : SHELF_SCALE);

class MarketCard extends ChildView {
  private readonly parts = this.needs({ card: Node, chosen: Node, last: Node });
  readonly face = new SingleCardView();
  private step: Tween<Node> | null = null;

  protected override onInit(): void {
    this.addChildView(this.face).bindNode(this.parts.card);
  }

  setCard(card: CardData | undefined, isChosen: boolean): void {
    this.node.active = !!card;
    this.face.setData(card);
    this.parts.last.active = !!CardController.instance.getGroupOfCard(card?.id ?? '')?.willBring();
    // Shows the mark without an animation, because the card was chosen before it scrolled into
    // view.
    this.parts.chosen.active = isChosen;
    // A tween left from the place's previous card would otherwise go on and overwrite the scale
    // set below.
    this.step?.stop();
    this.parts.card.setScale(scaleOf(isChosen));
  }

  animateChoice(isChosen: boolean): void {
    const { card, chosen } = this.parts;
    // `updateChoice` calls this for the whole shelf, so places whose mark is already right must
    // not play the animation again.
    if (isChosen === chosen.active) return;
    chosen.active = isChosen;
    this.step?.stop();
    this.step = tween(card)
      .to(0.15, { scale: scaleOf(isChosen) }, { easing: 'quadOut' })
      .start();
    if (isChosen) tween(chosen.setScale(0.3)).to(0.2, { scale: 1 }, { easing: 'backOut' }).start();
  }
}

/** Lists the missing cards of the season. The player chooses some and buys them together. */
@registered('MarketView')
export class MarketView extends BaseView<MarketOpening> {
  private readonly parts = this.needs({
    cards: PLTableView,
    market_row: Prefab,
    buy_btn: PLButton,
    note: i18nLabel,
    summary: Label,
    price: Label,
    time_label: Label,
  });
  private readonly shelf: MarketCard[] = [];
  private chosen: CardData[] = [];
  private showRows!: (rows: readonly CardData[][]) => void;

  override viewPrefabDirectory(): string {
    return 'remote/-card/market';
  }

  protected override onInit(): void {
    const { cards, market_row, buy_btn } = this.parts;
    // The outer function wraps the places of a row once, and the function it returns fills them
    // with each new set of cards. In a last row with one card, the other places get `undefined`
    // and are hidden.
    this.showRows = createTableFiller<CardData[]>(cards, market_row, ROW_HEIGHT, (row) => {
      const places = row.children.map((node) => this.addCardToShelf(node));
      return (cards) => {
        for (const [column, place] of places.entries()) {
          const card = cards[column];
          place.setCard(card, !!card && this.chosen.includes(card));
        }
      };
    });
    buy_btn.onTouchEnd = () => void this.buyAndClose();
    this.eachSecond(() => this.showTimeOrClose());
  }

  protected override onOpen({ type, cardDatas }: MarketOpening): void {
    const market = MarketController.instance;
    const missing = market.buyableCards();
    // Drops cards that the player has got or paid for in the meantime. The comparison is by
    // object, so callers must pass the album's own `CardData`.
    this.chosen = cardDatas.filter((card) => missing.includes(card));
    // The card for which the player opened the market comes first.
    const cards = [...new Set([...this.chosen, ...missing])];
    // Seven cards give ceil(7 / 3) = 3 rows, with 3, 3 and 1 cards.
    const rows = Array.from({ length: Math.ceil(cards.length / COLUMNS) }, (_, row) =>
      cards.slice(row * COLUMNS, (row + 1) * COLUMNS),
    );
    this.showRows(rows);
    const isOneShort = type === MarketEntry.OneShort;
    this.parts.note.string = isOneShort ? 'card_market_one_short' : 'card_market_note';
    this.updateChoice();
    this.showTimeOrClose();
    market.markSeen();
    uiSound.play(AudioPath.CARD_COVER_FLIP);
  }

  /**
   * Buys the chosen cards. The window closes after the payment, because the cards may take long to
   * arrive, and the player must not buy them twice.
   */
  private async buyAndClose(): Promise<void> {
    // Without this check nothing would happen at all, because there is no offer for zero cards and
    // `buy` would just return false.
    if (this.chosen.length === 0) {
      tip('card_market_choose', [MAX_CARDS]);
      return;
    }
    const isPaid = await MarketController.instance.buy(this.chosen);
    // The check each second may have closed the window during the payment. If the player didn't
    // pay, the window stays open with the same choice.
    if (isPaid && this.isValid()) this.close();
  }

  private addCardToShelf(node: Node): MarketCard {
    const place = this.addChildView(new MarketCard()).bindNode(node);
    // Reads the card at the time of the touch, because the place may show another card by then.
    node.component(PLButton).onTouchEnd = () => this.toggleCard(place.face.cardData);
    this.shelf.push(place);
    return place;
  }

  private toggleCard(card: CardData | null): void {
    if (!card) return;
    const isChosen = !this.chosen.includes(card);
    // Only adding is limited. With six cards chosen, the player can still take one back.
    if (isChosen && this.chosen.length >= MAX_CARDS) {
      tip('card_market_choose', [MAX_CARDS]);
      return;
    }
    // Builds a new array instead of changing the old one, because `buy` reads the array it was
    // given again after the payment, to mark those cards as paid.
    this.chosen = isChosen ? [...this.chosen, card] : this.chosen.filter((other) => other !== card);
    uiSound.play(isChosen ? AudioPath.WILD_CARD_CLAIM : AudioPath.CARD_COVER_FLIP);
    this.updateChoice();
  }

  private updateChoice(): void {
    const { chosen } = this;
    const { summary, price, buy_btn } = this.parts;
    for (const place of this.shelf)
      place.animateChoice(chosen.some((card) => card === place.face.cardData));
    // Counts only groups that the choice completes: if a group lacks two cards, choosing one gives
    // 0 and choosing both gives 1.
    const groups = MarketController.instance.getFinishGroups(chosen);
    const key = groups > 0 ? 'card_market_completes' : 'card_market_chosen';
    summary.string =
      chosen.length > 0
        ? i18nManager.getLabel(key, [chosen.length, groups])
        : i18nManager.getLabel('card_market_choose', [MAX_CARDS]);
    // With nothing chosen, the price of a single card is shown: 1 * 3 = 3 yuan. Four chosen cards
    // show 12.
    const good = marketOfferFor(Math.max(1, chosen.length));
    price.string = formatPrice(good?.price ?? 0);
    setGrey(buy_btn.node, chosen.length === 0);
  }

  private showTimeOrClose(): void {
    if (!this.viewController.isViewVisible) return;
    const market = MarketController.instance;
    this.parts.time_label.string = TickManager.formatActivityButtonTime(market.getEndShowTime());
    // The market also shuts before the season ends when no buyable card is left, for example
    // because all of them are paid for.
    if (!market.marketIsOpen()) this.close();
  }
}
