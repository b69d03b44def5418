/*
 * Lets the player fill slots with cards from a sortable list, and hands the chosen cards to the
 * controller. The slots themselves hold the choice: chosenCards is read from them each time, and
 * the count, the button and the marks in the list follow from it. Taps on the list and the
 * materials passed to onOpen go through the same handler, so both meet the same limits. After a
 * slot changes, refreshChoiceDisplay must run, or those displays go stale.
 */
import { tip } from '../../../core/tips-manager';
import { Label, Node, registered, setGrey, ToggleGroup, tween, tweens } from '../../../engine';
import { BaseView, ChildView, PLButton } from '../../../ui';
import { SingleCardView } from '../../face/single-card-view';
import type { CardData } from '../../model/card-data';
import { countCopies, getInventoryCards, MATERIAL_COUNT, MatSortType } from '../materials';
import type { MatSelectViewController } from '../wish-windows';
import { CardRows } from './card-rows';

/** The sort orders, in the order of their tabs. */
const sortOrders = [
  MatSortType.DEFAULT,
  MatSortType.NUMDOWNUP,
  MatSortType.QUALITYDOWNUP,
  MatSortType.MAINFIRST,
  MatSortType.MATCHFIRST,
];

/** A slot for one chosen material. */
class CardMatContainer extends ChildView {
  private readonly parts = this.needs({ held: Node, face: Node });
  private readonly face = this.addChildView(new SingleCardView());

  /**
   * The card held by the face is the only record of what is in the slot. Null means that the slot
   * is free.
   */
  get cardData(): CardData | null {
    return this.face.cardData;
  }

  protected override onInit(): void {
    this.face.bindNode(this.parts.face);
    this.face.doNotShowTags();
    this.updateView(null);
  }

  updateView(cardInSlot: CardData | null): void {
    const { held } = this.parts;
    held.active = !!cardInSlot;
    this.face.setData(cardInSlot);
    tweens.stopAllOf(held);
    if (cardInSlot) tween(held.setScale(0.6)).to(0.2, { scale: 1 }, { easing: 'backOut' }).start();
  }
}

/**
 * Lists the player's spare cards, so that the player can choose three of them as materials for a
 * wish.
 */
@registered('MatSelectView')
export class MatSelectView extends BaseView<readonly CardData[]> {
  declare viewController: MatSelectViewController;

  private readonly parts = this.needs({
    matRoot: Node,
    sort_tabs: ToggleGroup,
    num: Label,
    confirm_btn: PLButton,
  });
  private readonly rows = this.addChildView(
    new CardRows({
      onTap: (card) => this.onCardSelectHandler(card),
      // A card chosen twice is marked "-2", and a card that isn't chosen gets null.
      markOf: (card) =>
        this.chosenCards.includes(card) ? `-${countCopies(this.chosenCards, card)}` : null,
    }),
  );
  private readonly slots: CardMatContainer[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-card/divination/matselect/prefab';
  }

  private get chosenCards(): CardData[] {
    // An empty slot adds nothing, because flatMap flattens the empty array away. A card chosen
    // twice appears twice.
    return this.slots.flatMap(({ cardData }) => cardData ?? []);
  }

  protected override onInit(): void {
    const { matRoot, sort_tabs, confirm_btn } = this.parts;
    this.rows.bindNode(this.node);
    // Each child of matRoot becomes a slot, so there must be at least MATERIAL_COUNT children
    // before a choice can be confirmed.
    for (const node of matRoot.children) {
      const slot = this.addChildView(new CardMatContainer()).bindNode(node);
      this.slots.push(slot);
      this.addClickEventListener(node, () => {
        if (slot.cardData) this.cancelSelect(slot);
        else tip('select_mat_tips');
      });
    }
    sort_tabs.onSelect = (index) => this.sortMatCards(sortOrders[index]);
    confirm_btn.onTouchEnd = () => {
      if (this.chosenCards.length < MATERIAL_COUNT) tip('select_three_matCards');
      else this.viewController.closeWithAnswer(this.chosenCards);
    };
  }

  protected override onOpen(materials: readonly CardData[]): void {
    this.sortMatCards(MatSortType.DEFAULT);
    // Leaves out materials that can't be used any more, for example because their season has ended.
    const spares = getInventoryCards();
    // Copies may be gone too: if a card is listed twice but has only one spare copy left, the
    // second is refused with a tip.
    for (const card of materials) if (spares.includes(card)) this.onCardSelectHandler(card);
    // Needed even if no card was put back, since the handler hasn't refreshed anything then.
    this.refreshChoiceDisplay();
  }

  private sortMatCards(order: MatSortType | undefined): void {
    this.rows.showSections([{ cards: getInventoryCards(order) }]);
  }

  /** Puts a copy of the card into the first free slot, or tells the player what prevents it. */
  private onCardSelectHandler(cardToAdd: CardData): void {
    const slot = this.slots.find(({ cardData }) => !cardData);
    if (!slot) {
      tip('no_container');
      return;
    }
    // With two spare copies, the count is 2 after two taps, so a third tap is refused.
    if (countCopies(this.chosenCards, cardToAdd) >= cardToAdd.spareCopies) {
      tip('no_leftCard');
      return;
    }
    slot.updateView(cardToAdd);
    this.refreshChoiceDisplay();
  }

  private cancelSelect(slot: CardMatContainer): void {
    slot.updateView(null);
    this.refreshChoiceDisplay();
  }

  private refreshChoiceDisplay(): void {
    const { num, confirm_btn } = this.parts;
    num.string = `${this.chosenCards.length}/${MATERIAL_COUNT}`;
    setGrey(confirm_btn.node, this.chosenCards.length < MATERIAL_COUNT);
    this.rows.updateMarks();
  }
}
