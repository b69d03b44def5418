/*
 * Runs the store window, in which tabs switch between four pages. Opening the window and clicking
 * a tab both go through `clickPageBtn`, which stores the kind, shows the matching page and calls
 * `refresh`. `refresh` gathers the offers and sections for the current kind and hands them to the
 * page. It also runs each second and on changes to packs, hot sales or resources, so the page
 * follows stock and time without being reopened.
 */
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import {
  Atlas,
  fade,
  fadeInNewContent,
  Label,
  Node,
  Prefab,
  registered,
  Toggle,
  ToggleGroup,
} from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { ShopType } from '../../player/user-shop-data-model';
import { BaseView } from '../../ui';
import { StoreCardView } from '../store-cards/card-defines';
import { cardOffer } from '../store-cards/card-offers';
import { StoreHotSaleController } from '../store-cards/store-hot-sale-controller';
import { type Offer, toOffer } from './offer';
import { giftShelf } from './ports';
import { sectionsOfPage } from './sections';
import { StoreKind } from './shop-defines';
import { StorePage } from './store-page';
import type { StorePlace } from './store-view-controller';

/** The pages in the order of their tabs. */
const kinds = [StoreKind.Store, StoreKind.HotSale, StoreKind.GiftPack, StoreKind.ScoreStore];

/** The store window: four pages with banners and goods. */
@registered('StoreView')
export class StoreView extends BaseView<StorePlace | undefined> {
  private readonly parts = this.needs({
    tabs: ToggleGroup,
    tab_cards: Toggle,
    tab_gifts: Toggle,
    pages: Node,
    no_gifts: Node,
    purse: Node,
    coins_note: Node,
    purse_count: Label,
    offer_banner: Prefab,
    store_section: Prefab,
    good_card: Prefab,
    store: Atlas,
  });
  /**
   * One page for each child of the `pages` node, in the order of the children. That order must
   * match `kinds`, because `page` uses a kind's position there as the index here.
   */
  private pages: readonly StorePage[] = [];
  private kind = StoreKind.Store;

  override viewPrefabDirectory(): string {
    return 'remote/-views/store';
  }

  protected override onInit(): void {
    const { parts } = this;
    this.pages = parts.pages.children.map((node) =>
      this.addChildView(new StorePage(parts)).bindNode(node),
    );
    parts.tabs.onSelect = (index) => this.clickPageBtn(kinds[index] ?? StoreKind.Store);
    this.eachSecond(() => this.refresh());
    for (const name of [EventName.GIFT_PACK_UP, EventName.HOT_SALE_UPDATE, EventName.UP_RES]) {
      this.addEventListener(name, this.refresh);
    }
  }

  protected override onOpen({
    type = ShopType.None,
    kind = StoreKind.Store,
  }: StorePlace = {}): void {
    const { tab_cards, tab_gifts } = this.parts;
    for (const { node } of [tab_cards, tab_gifts]) node.active = SDKManager.Pay.hasPay;
    // The page has to be chosen and filled first, because `page` depends on `kind` and the
    // scrolling below needs the sections in place.
    this.clickPageBtn(kind);
    this.page?.scrollToSection(type);
  }

  private get page(): StorePage | undefined {
    return this.pages[kinds.indexOf(this.kind)];
  }

  /** Turns to a page. This happens after a click, and also when the window opens. */
  private clickPageBtn(kind: StoreKind): void {
    const { tabs, no_gifts, purse, coins_note } = this.parts;
    const isTurned = kind !== this.kind;
    this.kind = kind;
    tabs.selectedIndex = kinds.indexOf(kind);
    // The pages change without fading, because two half-transparent pages can't be read.
    for (const page of this.pages) fade(page.node, page === this.page, 0);
    if (isTurned) {
      // Hides the extras of the previous page at once, so that they don't fade out over the new
      // page. `refresh` then fades in those that belong here.
      for (const part of [no_gifts, purse, coins_note]) fade(part, false, 0);
      if (this.page) fadeInNewContent(this.page.node);
    }
    this.refresh();
    if (kind === StoreKind.GiftPack) giftShelf.markPacksSeen();
  }

  private refresh(): void {
    if (!this.isActive()) return;
    const { kind, parts } = this;
    // Without payments a page has no offers, but it still shows its sections of goods.
    const offers = SDKManager.Pay.hasPay ? offersOnPage(kind) : [];
    this.page?.showContents(offers, sectionsOfPage[kind] ?? []);
    fade(parts.no_gifts, kind === StoreKind.GiftPack && offers.length === 0);
    // This page has its own counter of coins, because the status bar doesn't always show one.
    for (const part of [parts.purse, parts.coins_note]) fade(part, kind === StoreKind.ScoreStore);
    const coins = PlayerManager.instance.userResData.getResourceByType(ResourceType.Coin);
    parts.purse_count.string = String(coins);
  }
}

/**
 * Chooses the offers at the top of a page. The main page has room for one: the first buyable pack,
 * or, if there is none, the first card offer.
 */
function offersOnPage(kind: StoreKind): readonly Offer[] {
  switch (kind) {
    case StoreKind.Store: {
      const [gift] = giftShelf.buyablePacks();
      return gift ? [toOffer(gift)] : cardOffers().slice(0, 1);
    }
    case StoreKind.HotSale:
      return cardOffers();
    case StoreKind.GiftPack:
      return giftShelf.buyablePacks().map(toOffer);
    case StoreKind.ScoreStore:
      return [];
  }
}

/**
 * Lists the cards on sale, heaviest weight first; cards of equal weight keep the order of the
 * list. A card without an offer drops out here, so the main page's `slice(0, 1)` gets the next
 * card instead of nothing.
 */
function cardOffers(): Offer[] {
  const cards = Entry.require(StoreHotSaleController);
  return [StoreCardView.Try, StoreCardView.Vip, StoreCardView.Ad, StoreCardView.WeelyPass]
    .filter((view) => cards.isListedInStore(view))
    .sort((a, b) => cards.weightForView(b) - cards.weightForView(a))
    .flatMap((view) => cardOffer(view) ?? []);
}
