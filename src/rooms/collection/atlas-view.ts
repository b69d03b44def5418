/*
 * Shows the collection page by page. A tab index is turned into a type through collectionTypes,
 * and showCollection stores that collection and its chains. The list's height and render callbacks
 * read these two fields later, so they must be set before the list gets its row count. A claim
 * inside a row comes back through the callback given to ItemAtlasAreaView, which refreshes the dot
 * of the page on show.
 */
import {
  fade,
  fadeInNewContent,
  ListView,
  Node,
  registered,
  ScrollView,
  ToggleGroup,
} from '../../engine';
import { BaseView } from '../../ui';
import { RowViews } from '../../ui/row-views';
import { AtlasType } from './atlas-define';
import type { AtlasViewController } from './atlas-view-controller';
import {
  type Collection,
  type CollectionType,
  collectionTypes,
  type ItemAtlasAreaData,
} from './collection';
import { areaHeight, ItemAtlasAreaView } from './item-atlas-area-view';

@registered('AtlasView')
export class AtlasView extends BaseView<AtlasType | undefined> {
  declare viewController: AtlasViewController;

  private readonly parts = this.needs({
    tabs: ToggleGroup,
    red_item: Node,
    red_cup: Node,
    red_chef: Node,
    scroll_view: ListView,
  });
  /**
   * The row calls this only after takeReward has returned true. The type is read at that moment,
   * not when the row's view is created, because the shown collection can change in between.
   */
  private readonly areaViews = new RowViews(
    this,
    () =>
      new ItemAtlasAreaView(() =>
        this.updateReddotVisible(this.collection?.type ?? AtlasType.ITEM),
      ),
  );
  private collection: Collection | null = null;
  /**
   * The order is taken once per showCollection, so row indices keep pointing at the same chains
   * while a page is open.
   */
  private chains: readonly ItemAtlasAreaData[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-views/atlas/';
  }

  protected override onInit(): void {
    const { tabs, scroll_view } = this.parts;
    tabs.onSelect = (index) => {
      this.showCollection(collectionTypes[index] ?? AtlasType.ITEM);
      fadeInNewContent(scroll_view.node);
    };
    scroll_view.setItemRenderEvent((node, index) => this.showArea(node, index));
    // Rows differ in height by their number of items: 7 items need 2 lines, so 2 * 111 + 10 + 142
    // = 374. An index without a chain takes no space.
    scroll_view.itemHeight = (index) => {
      const chain = this.chains[index];
      return chain ? areaHeight(chain) : 0;
    };
  }

  protected override onOpen(type?: AtlasType): void {
    this.initWithAtlasType(type || this.viewController.getViewInitType());
    for (const each of collectionTypes) this.updateReddotVisible(each);
  }

  protected override onClose(): void {
    this.viewController.updateReddotVisible();
  }

  /** Selects the page of a collection. Does nothing for a collection without a page. */
  initWithAtlasType(typeToSelect: AtlasType): void {
    // The cast only satisfies the type of indexOf; a type without a page gives -1.
    const index = collectionTypes.indexOf(typeToSelect as CollectionType);
    if (index < 0) return;
    this.parts.tabs.selectedIndex = index;
    this.showCollection(typeToSelect);
  }

  updateReddotVisible(type: AtlasType): void {
    const { red_item, red_cup, red_chef } = this.parts;
    const dots = new Map([
      [AtlasType.ITEM, red_item],
      [AtlasType.CUP, red_cup],
      [AtlasType.CHEF, red_chef],
    ]);
    const dot = dots.get(type);
    if (dot) fade(dot, this.viewController.getReddotVisible(type));
  }

  /** Shows a collection from its top, or scrolls to the first chain with an unclaimed reward. */
  private showCollection(type: AtlasType): void {
    const collection = this.viewController.collections.get(type) ?? null;
    const { scroll_view } = this.parts;
    this.collection = collection;
    if (!collection) return;
    this.chains = collection.chainsKnownFirst;
    scroll_view.numItems = this.chains.length;
    scroll_view.node.component(ScrollView).scrollToTop();
    const first = this.chains.findIndex((chain) => collection.hadReward(chain));
    // Nothing to scroll for -1 (no reward) or 0 (already at the top).
    if (first > 0) scroll_view.scrollToIndex(first, 0, 'center');
  }

  private showArea(node: Node, index: number): void {
    const { collection } = this;
    const chain = this.chains[index];
    if (collection && chain) this.areaViews.viewFor(node).setData(collection, chain);
  }
}
