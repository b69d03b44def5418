import { registered } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import type { MergeLineItemDetailView } from './merge-line-item-detail-view';

/** Opened with the id of a producer or a box, it shows what comes out of it. */
@registered('MergeLineItemDetailViewController')
export class MergeLineItemDetailViewController extends BaseViewController<MergeLineItemDetailView> {}
