import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import { tip } from '../../../core/tips-manager';
import { fade, Node, registered, setGrey, ToggleGroup } from '../../../engine';
import { playerPorts } from '../../../player/ports';
import { BaseView, PLButton } from '../../../ui';
import { CardController } from '../../model/card-controller';
import type { CardData } from '../../model/card-data';
import { CardGroupSelectType } from '../../model/card-define';
import { isOfPastSeason, obtainableGroups } from '../wish-merge';
import type { CardSelectViewController } from '../wish-windows';
import { CardRows } from './card-rows';

const { MATCH, MAIN } = CardGroupSelectType;

/**
 * Lists the cards that the player has never had, by album and group. The player chooses one as the
 * wish.
 */
@registered('CardSelectView')
export class CardSelectView extends BaseView {
  declare viewController: CardSelectViewController;

  private readonly parts = this.needs({
    selectRoot: ToggleGroup,
    matchSelectNode: Node,
    confirmBtn: PLButton,
  });
  private readonly rows = this.addChildView(
    new CardRows({
      onTap: (card) => this.markAsChosen(card),
      markOf: (card) => (card === this.marked ? i18nManager.getLabel('wish_mark') : null),
    }),
  );
  private chosen: CardData | undefined;
  /** The card that shows the mark. Changing the tab removes the mark, but not the choice. */
  private marked: CardData | undefined;

  override viewPrefabDirectory(): string {
    return 'remote/-card/divination/cardselect/prefab';
  }

  protected override onInit(): void {
    const { selectRoot, confirmBtn } = this.parts;
    this.rows.bindNode(this.node);
    confirmBtn.onTouchEnd = () => this.confirm();
    selectRoot.onSelect = (album) => {
      this.marked = undefined;
      setGrey(confirmBtn.node, true);
      this.showMissingCardsOf(album);
    };
    this.addEventListener(
      EventName.CARD_VIEW_UPDATE,
      () => this.isActive() && this.hideOwnedCards(),
    );
  }

  protected override onOpen(): void {
    playerPorts.report('tap_ball_wishcard', {});
    this.resetToSavedWish();
  }

  private resetToSavedWish(): void {
    const cards = CardController.instance;
    const wish = cards.getCardData(this.viewController.localWishCard);
    const hasSeason = cards.curMatchId !== '';
    this.chosen = this.marked = wish;
    this.parts.matchSelectNode.active = hasSeason;
    this.showMissingCardsOf(hasSeason && !wish?.isMainCard() ? MATCH : MAIN);
    if (wish) this.rows.scrollToGroup(wish.groupId);
  }

  private showMissingCardsOf(album: CardGroupSelectType): void {
    this.parts.selectRoot.selectedIndex = album;
    this.rows.showSections(
      obtainableGroups(album).map(({ name, cardDatas }) => ({
        heading: name,
        cards: cardDatas.filter((card) => card.isLocked()),
      })),
    );
    fade(this.parts.confirmBtn.node, !this.rows.isEmpty);
  }

  /**
   * Removes the cards that the player owns by now from the picker, because a friend's card can
   * arrive while it is open.
   */
  private hideOwnedCards(): void {
    if (!this.chosen?.isLocked()) this.chosen = this.marked = undefined;
    this.showMissingCardsOf(this.parts.selectRoot.selectedIndex);
  }

  private markAsChosen(card: CardData): void {
    this.chosen = this.marked = card;
    setGrey(this.parts.confirmBtn.node, false);
    this.rows.updateMarks();
  }

  private confirm(): void {
    if (!this.chosen) {
      tip('select_luck_card');
      return;
    }
    // The season of the chosen card may have ended while the picker was open.
    if (isOfPastSeason(this.chosen)) {
      tip('no_match_wish');
      this.resetToSavedWish();
      return;
    }
    this.viewController.localWishCard = this.chosen.id;
    this.viewController.closeWithAnswer(this.chosen);
  }
}
