import { registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { LevelInfoView } from './level-info-view';

/** Shows how much experience the player needs for the next level, and its rewards. */
@registered('LevelInfoViewController')
export class LevelInfoViewController extends BaseViewController<LevelInfoView> {}
