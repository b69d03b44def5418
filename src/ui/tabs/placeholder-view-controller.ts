import { registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { PlaceholderView } from './placeholder-view';

/** Behind a tab that isn't open yet, an npc still builds. */
@registered('PlaceholderViewController')
export class PlaceholderViewController extends BaseViewController<PlaceholderView> {}
