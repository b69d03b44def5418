import { registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { DecorateView } from './decorate-view';

/** Lets the player choose an avatar, a frame and a business card. */
@registered('DecorateViewController')
export class DecorateViewController extends BaseViewController<DecorateView> {}
