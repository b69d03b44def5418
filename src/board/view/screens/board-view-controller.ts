/*
 * Registers the main board's page controller under its name and inherits its behaviour unchanged.
 */
import { registered } from '../../../engine';
import { BaseTabBarBoardViewController } from './board-page';
import type { BoardView } from './board-view';

@registered('BoardViewController')
export class BoardViewController extends BaseTabBarBoardViewController<BoardView> {}
