/*
 * Keeps one book for each entry of `bookTypes` and answers from them whether the collection has
 * content, where a reward waits and which book comes first. No answer is stored here: each
 * question reads the books again, and a new item only requests a refresh of the red dot.
 */
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { BaseViewController, RedDotManager, RedDotType } from '../../ui';
import { AtlasBook, type BookType, bookTypes } from './atlas-book';
import { AtlasType } from './atlas-define';
import type { AtlasView } from './atlas-view';

/** The collection: everything that was ever made on a board, with a diamond for each new thing. */
@registered('AtlasViewController')
export class AtlasViewController extends BaseViewController<AtlasView> {
  readonly books: ReadonlyMap<AtlasType, AtlasBook> = new Map(
    bookTypes.map((type: BookType) => [type, new AtlasBook(type)]),
  );

  protected override onInit(): void {
    EventManager.instance.addListener(EventName.NEW_MERGE_ITEM, this.updateReddotVisible, this);
  }

  get canShow(): boolean {
    // Only the item book counts; areas in the other books don't change the result.
    return (this.books.get(AtlasType.ITEM)?.areas.length ?? 0) > 0;
  }

  hasReward(): boolean {
    return bookTypes.some((type) => this.getReddotVisible(type));
  }

  getReddotVisible(type: AtlasType): boolean {
    return this.books.get(type)?.hasReward ?? false;
  }

  updateReddotVisible(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.Atlas]);
  }

  /** The first book in which something waits. */
  getViewInitType(): AtlasType {
    // If several books have a reward, the order of `bookTypes` decides.
    return bookTypes.find((type) => this.getReddotVisible(type)) ?? AtlasType.ITEM;
  }
}
