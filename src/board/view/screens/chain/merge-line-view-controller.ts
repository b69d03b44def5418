import { registered } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import type { MergeLineView } from './merge-line-view';

/** Opened with the id of an item, it shows the whole chain. */
@registered('MergeLineViewController')
export class MergeLineViewController extends BaseViewController<MergeLineView> {
  /** Whose chain is shown when nobody says which. */
  preferItemId = '10001';

  protected override onGameStart(): void {
    this.preloadAfterStart();
  }
}
