import { GameModule } from '../../core/game-enum';
import { registered } from '../../engine';
import { BaseTabViewController } from './base-tab-view-controller';
import type { CupTabView } from './cup-tab-view';

/** Controls the tab bar of the cup module, which has its own rooms and board. */
@registered('CupTabViewController')
export class CupTabViewController extends BaseTabViewController<CupTabView> {
  override readonly module = GameModule.Cup;
}
