import { viewController } from '../../core/names';
import { BaseViewController } from '../../ui';
import type { UnclaimedItemListView } from './unclaimed-item-list-view';
import './unclaimed-item-list-view';

/** Shows all kinds of things that wait for a free cell. */
@viewController('UnclaimedItemListViewController')
export class UnclaimedItemListViewController extends BaseViewController<UnclaimedItemListView> {}
