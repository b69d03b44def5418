import { registered } from '../../../../engine';
import { BaseViewController } from '../../../../ui';
import type { CustomBoxDescView } from './custom-box-desc-view';

/** Opened with the id of a custom box, it shows what that may offer. */
@registered('CustomBoxDescViewController')
export class CustomBoxDescViewController extends BaseViewController<CustomBoxDescView> {}
