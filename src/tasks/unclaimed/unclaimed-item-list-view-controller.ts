import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { UnclaimedItemListView } from './unclaimed-item-list-view';

/** Opens the list of items that wait for a free cell. */
@registered('UnclaimedItemListViewController')
export class UnclaimedItemListViewController extends BaseViewController<UnclaimedItemListView> {}
