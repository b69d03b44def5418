import { GameModule } from '../../core/game-enum';
import { registered } from '../../engine';
import { BaseTabViewController } from './base-tab-view-controller';
import type { CupTabView } from './cup-tab-view';

/** The tabs of the cup's rooms and board. */
@registered('CupTabViewController')
export class CupTabViewController extends BaseTabViewController<CupTabView> {
  override readonly module = GameModule.Cup;
}
