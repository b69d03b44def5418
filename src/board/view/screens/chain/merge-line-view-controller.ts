import { registered } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import type { MergeLineView } from './merge-line-view';

/** Controls the window of an item's chain. `showView` takes the id of the item. */
@registered('MergeLineViewController')
export class MergeLineViewController extends BaseViewController<MergeLineView> {
  /** The item whose chain is shown if `showView` is called without an id. */
  preferItemId = '10001';

  protected override onGameStart(): void {
    this.preloadAfterStart();
  }
}
