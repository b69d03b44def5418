/*
 * Fills a scrolling page from two lists, offers for the banners and types for the sections.
 * Banners are matched to offers by position, so one banner may show different offers over time,
 * whereas a section keeps its type for good. Both are children of the same `content` node, whose
 * layout gives the positions that `scrollToSection` relies on.
 */
import { type Atlas, fade, Layout, Node, type Prefab, ScrollView } from '../../engine';
import type { ShopType } from '../../player/user-shop-data-model';
import { ChildView } from '../../ui';
import type { Offer } from './offer';
import { OfferBanner } from './offer-banner';
import { StoreSection } from './store-section';

export interface StoreAssets {
  readonly offer_banner: Prefab;
  readonly store_section: Prefab;
  readonly good_card: Prefab;
  readonly store: Atlas;
}

/**
 * A page of the store: banners above sections, in one scroll view. Banners and sections are created
 * when they are first needed, and then reused.
 */
export class StorePage extends ChildView {
  private readonly parts = this.needs({ content: Node });
  private readonly banners: OfferBanner[] = [];
  private readonly sections = new Map<ShopType, StoreSection>();

  constructor(private readonly assets: StoreAssets) {
    super();
  }

  showContents(bannerOffers: readonly Offer[], sectionTypes: readonly ShopType[]): void {
    for (const [index, offer] of bannerOffers.entries()) {
      (this.banners[index] ?? this.addBanner()).showOffer(offer);
    }
    // Surplus banners are only faded out and stay in the array, so a later call with more offers
    // can show them again.
    for (const { node } of this.banners.slice(bannerOffers.length)) fade(node, false);
    for (const type of sectionTypes) (this.sections.get(type) ?? this.addSection(type)).refresh();
  }

  /** Scrolls to a section, or to the top if the page doesn't show it. */
  scrollToSection(type: ShopType): void {
    // Brings the positions up to date first, because a refresh may just have changed the height of
    // sections or added some.
    this.parts.content.component(Layout).updateLayout();
    const section = this.sections.get(type);
    const scroll = this.node.component(ScrollView);
    scroll.stop();
    // Children further down have a more negative y, so a section at -500 needs a scroll offset of
    // 500.
    scroll.scrollTo({ y: section?.node.active ? -section.node.y : 0 });
  }

  private addBanner(): OfferBanner {
    const node = this.assets.offer_banner.instantiate();
    // Inserted behind the existing banners, which keeps it above sections that were added earlier.
    this.parts.content.addChild(node, this.banners.length);
    const banner = this.addChildView(new OfferBanner()).bindNode(node);
    this.banners.push(banner);
    return banner;
  }

  private addSection(type: ShopType): StoreSection {
    const node = this.assets.store_section.instantiate();
    this.parts.content.addChild(node);
    const section = this.addChildView(new StoreSection(type, this.assets)).bindNode(node);
    this.sections.set(type, section);
    return section;
  }
}
