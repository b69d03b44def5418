import { Node, PageView, strayTaps } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { ChildView } from '../../ui';
import { type Offer, toOffer } from '../shop/offer';
import { OfferBanner } from '../shop/offer-banner';
import { giftShelf } from '../shop/ports';
import { StoreCardView, WEEKLY_PASS_TRIGGER_SCENE } from '../store-cards/card-defines';
import { cardOffer } from '../store-cards/card-offers';
import { StoreHotSaleController } from '../store-cards/store-hot-sale-controller';

const SECONDS_PER_PAGE = 6;

/**
 * The paid offers of the energy window, shown in turn. The page doesn't change while the player
 * touches it or pays.
 */
export class OfferCarousel extends ChildView {
  private readonly parts = this.needs({ tili_bg01: PageView, content: Node, pointLayout: Node });
  private readonly banners = new Map<Node, OfferBanner>();
  /** The index of the offer on each page node. */
  private readonly shown = new Map<Node, number>();
  private offers: readonly Offer[] = [];
  private isHeld = false;
  private secondsOnPage = 0;

  constructor(private readonly makeBanner: () => Node) {
    super();
  }

  protected override onInit(): void {
    const { tili_bg01: pages, content } = this.parts;
    for (const page of content.children) {
      const node = this.makeBanner();
      page.addChild(node);
      const banner = this.addChildView(new OfferBanner()).bindNode(node);
      this.banners.set(page, banner);
    }
    pages.setPageRenderEvent((page, index) => this.showOfferOn(page, index));
    pages.node.on('capture-start', () => this.setHeld(true), this);
    pages.node.on('capture-end', () => this.setHeld(false), this);
    pages.node.on('capture-cancel', () => this.setHeld(false), this);
  }

  /** Goes back to the first page. The carousel is hidden if there are no offers. */
  showFirstOffer(): void {
    this.setHeld(false);
    this.refresh();
    this.parts.tili_bg01.scrollToPage(0, 0);
  }

  /** Called once a second. */
  tick(): void {
    const { tili_bg01: pages } = this.parts;
    this.refresh();
    this.secondsOnPage = this.isHeld || SDKManager.Pay.isBuying ? 0 : this.secondsOnPage + 1;
    if (this.secondsOnPage < SECONDS_PER_PAGE || this.offers.length < 2) return;
    this.secondsOnPage = 0;
    // The player may be about to tap the price of the offer that is leaving, so a tap right after
    // the change doesn't count.
    strayTaps.noteSurprise(pages.node);
    pages.scrollToPage((pages.pageIndex + 1) % pages.numPages);
  }

  private refresh(): void {
    const { tili_bg01: pages, pointLayout } = this.parts;
    this.offers = energyOffers();
    const { length } = this.offers;
    this.node.active = length > 0;
    pointLayout.active = length > 1;
    if (pages.numPages !== length) pages.numPages = length;
    for (const [page, index] of this.shown) this.showOfferOn(page, index);
  }

  private showOfferOn(page: Node, index: number): void {
    const offer = this.offers[index];
    this.shown.set(page, index);
    if (offer) this.banners.get(page)?.showOffer(offer);
  }

  private setHeld(isHeld: boolean): void {
    this.isHeld = isHeld;
    this.secondsOnPage = 0;
  }
}

function energyOffers(): Offer[] {
  if (!SDKManager.Pay.hasPay) return [];
  const cards = StoreHotSaleController.instance;
  const gift = giftShelf.energyPack();
  return [
    cards.isWeeklyPassOffered() &&
      cardOffer(StoreCardView.WeelyPass, WEEKLY_PASS_TRIGGER_SCENE.plusEnergy),
    gift && toOffer(gift),
    !cards.isVipValid() && cardOffer(StoreCardView.Vip),
    !cards.isSkipAdCardValid() && cardOffer(StoreCardView.Ad),
  ].filter((offer) => !!offer);
}
