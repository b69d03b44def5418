/*
 * Registers the share view's controller, which adds nothing to its base class.
 */
import { registered } from '../../../engine';
import { BaseViewController } from '../../../ui';
import type { WxShareView } from './wx-share-view';

@registered('WxShareViewController')
export class WxShareViewController extends BaseViewController<WxShareView> {}
