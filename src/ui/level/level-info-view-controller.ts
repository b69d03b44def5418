import { registered } from '../../engine';
import { BaseViewController } from '../base-view-controller';
import type { LevelInfoView } from './level-info-view';

/** How far it is to the next level, and what comes with it. */
@registered('LevelInfoViewController')
export class LevelInfoViewController extends BaseViewController<LevelInfoView> {}
