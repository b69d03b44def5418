import { expect, test } from 'vitest';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardData } from '../../src/board/model/board-data';
import { BoardType } from '../../src/board/model/game-board-define';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { BaseBoardView } from '../../src/board/view/screens/base-board-view';
import { BaseBoardViewController } from '../../src/board/view/screens/board-page';
import { Entry } from '../../src/core/entry';
import { stubSlot } from '../../src/core/stub-port';
import { registered } from '../../src/engine';
import { eventBoards, taskPorts } from '../../src/tasks/ports';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { GameRun } from './start-game';

/** The smallest view that an event with its own board needs. */
@registered('BeachView')
class BeachView extends BaseBoardView {
  get boardData(): BoardData {
    return BoardController.boardDatas.get(BoardType.CUP) as BoardData;
  }
  protected override get themeName(): string {
    return 'summer';
  }
  protected onBackButtonHandle(): void {
    this.close();
  }
}

@registered('BeachViewController')
class BeachViewController extends BaseBoardViewController<BeachView> {}

test("a player can go from the main board to an event's board and back, and both boards keep their state", async () => {
  const run = await GameRun.start({ screens: { controllers: [BeachViewController] } });
  const beach = Entry.require(BeachViewController);
  BoardController.boardDatas.set(BoardType.CUP, new BoardData(BoardType.CUP));
  stubSlot(eventBoards, { cup: { isOpen: () => true, enter: () => beach.showView() } });
  const items = (type: BoardType) =>
    BoardController.boardDatas.get(type)!.gameBoard.freeItems.map(({ itemId }) => itemId);
  /**
   * Taps the producer in the middle three times. If it isn't selected yet, the first tap only
   * selects it.
   */
  const produce = (type: BoardType) => {
    const view = GameBoardView.findByType(type)!;
    const { center } = view.boardData.gameBoard.gridAt({ x: 3, y: 4 })!;
    for (let time = 0; time < 3; time++) {
      run.finger.tap(view.toScreen(center));
      run.screen.wait(0.1);
    }
  };

  const arrival = (type: BoardType) =>
    run.runUntil(() => BoardController.curBoardType === type && !run.find('curtain'));

  run.finger.tap('items/board');
  await run.runUntil(() => run.find('board_view') && !run.find('tab_bar'));
  run.screen.wait(0.5);
  produce(BoardType.MAIN);
  run.finger.tap('change/cup');
  await arrival(BoardType.CUP);
  produce(BoardType.CUP);
  expect(items(BoardType.CUP)).toHaveLength(3);
  expect(items(BoardType.MAIN)).toHaveLength(3);
  expect(run.find('ware_house_entry')).toBeNull();

  run.finger.tap('back_btn');
  await arrival(BoardType.MAIN);
  produce(BoardType.MAIN);
  // The producer is still selected, so all three taps have made an item.
  expect(items(BoardType.MAIN)).toHaveLength(6);
  expect(items(BoardType.CUP)).toHaveLength(3);

  // If a window leads to the main board, the event's board must close.
  run.finger.tap('change/cup');
  await arrival(BoardType.CUP);
  Entry.require(TabBarManager).jumpToMainBoard();
  await run.runUntil(() => !beach.view?.isActive());
  run.screen.wait(1);
  expect(BoardController.curBoardType).toBe(BoardType.MAIN);

  // The event's board must also close when the player taps the button that leads to building.
  stubSlot(taskPorts, { canBuild: () => true });
  run.finger.tap('change/cup');
  await arrival(BoardType.CUP);
  run.screen.wait(1);
  run.finger.tap('magic_view');
  await run.runUntil(() => !beach.isViewVisible && run.find('build_room_view'));
  await run.runUntil(() => !run.find('curtain'));
  run.screen.wait(1);
  expect(BoardController.curBoardType).toBeUndefined();
  expect(run.logged).toEqual([]);
  await run.close();
});
