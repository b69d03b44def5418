import { GameModule } from '../../core/game-enum';
import { TabStage } from './tab-stage';

export type TabModule = GameModule.Main | GameModule.Cup;

/** Name of each page's controller. Cups are no page: the tab views answer for them by themselves. */
export const pages: Readonly<Record<TabModule, Readonly<Record<TabStage, string>>>> = {
  [GameModule.Main]: {
    [TabStage.Cup]: '',
    [TabStage.Room]: 'RoomViewController',
    [TabStage.Board]: 'BoardViewController',
    [TabStage.Card]: 'CardViewController',
    [TabStage.Rank]: 'TabRankViewController',
  },
  [GameModule.Cup]: {
    [TabStage.Cup]: '',
    [TabStage.Room]: 'CupRoomViewController',
    [TabStage.Board]: 'CupBoardViewController',
    [TabStage.Card]: 'CardViewController',
    [TabStage.Rank]: 'TabRankViewController',
  },
};

export const CUP_LIST = 'CupListViewController';
