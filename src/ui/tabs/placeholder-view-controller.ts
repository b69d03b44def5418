import { registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { PlaceholderView } from './placeholder-view';

/**
 * Opens in place of a page that isn't available yet, and shows an NPC who is still building that
 * page.
 */
@registered('PlaceholderViewController')
export class PlaceholderViewController extends BaseViewController<PlaceholderView> {}
