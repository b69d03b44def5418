import { registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { StallView } from './stall-view';

/** Behind a tab that isn't open yet, a neighbour still builds. */
@registered('StallViewController')
export class StallViewController extends BaseViewController<StallView> {}
