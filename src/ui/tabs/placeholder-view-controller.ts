import { registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { PlaceholderView } from './placeholder-view';

/** Opens in place of a page that isn't available yet, and shows an npc who is still building it. */
@registered('PlaceholderViewController')
export class PlaceholderViewController extends BaseViewController<PlaceholderView> {}
