import { registered } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import type { CustomBoxDescView } from './custom-box-desc-view';

/** Controls the window that shows what a box may offer. `showView` takes the id of the box. */
@registered('CustomBoxDescViewController')
export class CustomBoxDescViewController extends BaseViewController<CustomBoxDescView> {}
