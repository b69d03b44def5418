/*
 * Binds the terms dialog to its view type and adds no logic itself.
 */
import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { PrivacyDetailView } from './privacy-detail-view';

@registered('PrivacyDetailViewController')
export class PrivacyDetailViewController extends BaseViewController<PrivacyDetailView> {}
