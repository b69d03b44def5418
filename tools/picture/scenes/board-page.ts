/*
 * Draws the main board with its surrounding page, or a window opened from it. The scene opens the
 * game and the page, fills the board, opens some orders and announces the changes, and then lets
 * an entry of `states` act on the finished board. Entries change the model first, call
 * `showChanges` where items were replaced, and then select a cell, tap or open a window. A last
 * wait covers windows that an entry caused but did not wait for.
 */
import type { BaseItem } from '../../../src/board/model/base-item';
import { announceChangeAndDiscoveries } from '../../../src/board/model/board-change';
import { BoardFuncHelper } from '../../../src/board/model/board-func-helper';
import { GameBoardBubble } from '../../../src/board/model/game-board-bubble';
import { BoardType } from '../../../src/board/model/game-board-define';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { speedUpItem, startOpeningBox } from '../../../src/board/model/operate-items';
import { player, videoAvailability } from '../../../src/board/model/ports';
import { ProduceItem } from '../../../src/board/model/produce-item';
import { ThemeController } from '../../../src/board/model/theme-controller';
import type { GameBoardView } from '../../../src/board/view/game-board-view';
import { boardPorts } from '../../../src/board/view/ports';
import { BoardViewController } from '../../../src/board/view/screens/board-view-controller';
import { MergeLineViewController } from '../../../src/board/view/screens/chain/merge-line-view-controller';
import { CustomBoxDescViewController } from '../../../src/board/view/screens/custom-box/custom-box-desc-view-controller';
import { DoubleBetViewController } from '../../../src/board/view/screens/double-bet/double-bet-view-controller';
import { ThemeViewController } from '../../../src/board/view/screens/theme/theme-view-controller';
import { WareHouseViewController } from '../../../src/board/view/screens/warehouse/ware-house-view-controller';
import { MergeItemModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { overrideSlot } from '../../../src/core/port';
import { TickManager } from '../../../src/core/tick-manager';
import { stage } from '../../../src/engine';
import { Finger } from '../../../src/engine/host/node/finger';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { TaskState, TaskType } from '../../../src/tasks/task-interface';
import { TaskManager } from '../../../src/tasks/task-manager';
import { fillWithAdvancedBoard, gridAt, itemIdNamed } from '../bare-board';
import { openGameWithStatusBar, openWindow, waitForWindow } from '../open-game';
import type { Scene, SceneContext } from '../scene';

/**
 * The whole page of the main board, and the windows that open from it. `--state` is start, for the
 * board of a new player, or a key of `states`.
 */
export const scene: Scene = async (context) => {
  const { state } = context;
  await openGameWithStatusBar(context);
  // Marks the items below level 6 as discovered before the page opens, so that the windows can
  // show a mix of known and unknown items.
  for (const { id, lv } of MergeItemModel.modelsArray) if (lv < 6) player.discover(id);
  const page = await openWindow(context, Entry.require(BoardViewController));
  page.focus();
  const board = page.view?.gameBoardView as GameBoardView;
  // `start` keeps the board as the game created it. It is not a key of `states` either, so no
  // further action follows.
  if (state !== 'start') fillWithAdvancedBoard(board);
  openOrders();
  announceChangeAndDiscoveries(board.boardData);
  // Awaited because several entries open windows or tap. An unknown state does nothing and leaves
  // the filled board.
  await states[state]?.(board, context);
  await waitForWindow(context);
};

type Play = (board: GameBoardView, context: SceneContext) => unknown;

const states: Readonly<Record<string, Play>> = {
  chosen: (board) => choose(board, 3, 2, 1000),
  producer: async (board, context) => {
    board.selectBoardGrid(gridAt(board, 2, 5));
    await openWindow(context, Entry.require(MergeLineViewController), itemIdNamed('tree4'));
    // Takes the fourth cell of the merge line in the order of the node tree. The window must be
    // open by now, or the walk would not find its cells; with fewer than four, nothing is tapped.
    const cell = [...stage.root.walk()].filter(({ name }) => name === 'merge_line_item')[3];
    if (cell) new Finger(context.screen).tap(cell);
  },
  ready: (board) => {
    // The index starts at 0, so the five items fill columns 1 to 5 of row 3, with gift4 in column
    // 1.
    for (const [x, name] of ['gift4', 'power5', 'power4', 'star5', 'gift3'].entries()) {
      gridAt(board, x + 1, 3).item = ItemFactory.createItem(itemIdNamed(name));
    }
    const grid = gridAt(board, 1, 3);
    // Works on the gift4 placed above: its opening has to start before it can be sped up.
    startOpeningBox(board.boardData, grid);
    speedUpItem(board.boardData, grid, 3600);
    const bubble = new GameBoardBubble(ItemFactory.createItem(itemIdNamed('dessert5')) as BaseItem);
    bubble.position = gridAt(board, 2, 7).center;
    board.boardData.addBubble(bubble);
    // Moves the clock 40 seconds on after the bubble was added, so that the bubble has already
    // used up part of its time when the board is drawn.
    TickManager.syncTimestamp(TickManager.timestamp + 40);
    board.showChanges();
    board.selectBoardGrid(grid);
  },
  video: (board) => {
    // Must come before `choose`, because selecting the item is what shows the buttons for it.
    overrideSlot(videoAvailability, { canSpeedUp: () => true });
    choose(board, 3, 2, 7200);
  },
  working: (board) => board.selectBoardGrid(gridAt(board, 2, 5)),
  energy: (board) => board.selectBoardGrid(gridAt(board, 2, 4)),
  sealed: (board) => board.selectBoardGrid(gridAt(board, 1, 3)),
  box: (board) => board.selectBoardGrid(gridAt(board, 3, 1)),
  sale: (board) => board.selectBoardGrid(gridAt(board, 1, 4)),
  question: async (board, context) => {
    board.selectBoardGrid(gridAt(board, 2, 5));
    // Gives the buttons of the selected item a second to settle before the tap looks for one of
    // them.
    context.screen.wait(1);
    new Finger(context.screen).tap('operate_btns/drop');
    await waitForWindow(context);
  },
  // Drops a box that is being opened onto an equal one.
  merge: async (board, context) => {
    const [from, to] = [gridAt(board, 3, 1), gridAt(board, 1, 4)];
    // Both cells get the same item, but only the one to be dragged starts to open.
    for (const grid of [from, to]) grid.item = ItemFactory.createItem(itemIdNamed('gift4'));
    startOpeningBox(board.boardData, from);
    board.showChanges();
    // The finger works in screen coordinates, while cell centres are in those of the board.
    const [start, end] = [from, to].map(({ center }) => board.toScreen(center));
    if (start && end) new Finger(context.screen).drag(start, end);
    await waitForWindow(context);
  },
  mailbox: async (board, context) => {
    gridAt(board, 3, 1).item = ItemFactory.createItem(itemIdNamed('mailbox2'));
    gridAt(board, 1, 4).item = ItemFactory.createItem(itemIdNamed('album4'));
    board.showChanges();
    board.selectBoardGrid(gridAt(board, 3, 1));
    await openWindow(context, Entry.require(MergeLineViewController), itemIdNamed('mailbox2'));
  },
  warehouse: async (board, context) => {
    const { wareHouseDatas } = PlayerManager.instance.userData.unclaimedData;
    for (const [index, name] of ['tools3', 'gift3', 'tea4'].entries()) {
      // Items go into existing slots only, so a name without a slot is skipped.
      const slot = wareHouseDatas[index];
      if (slot) slot.itemData = pbMsg.BoardItem.create({ id: itemIdNamed(name) });
    }
    await openWindow(context, Entry.require(WareHouseViewController), {
      board,
      from: { x: 680, y: 120 },
    });
  },
  contents: (_, context) =>
    openWindow(context, Entry.require(CustomBoxDescViewController), itemIdNamed('choice1')),
  doubled: () => BoardFuncHelper.toggleDoubleBet(),
  bet: (_, context) => openWindow(context, Entry.require(DoubleBetViewController)),
  choice: async (board, context) => {
    const grid = gridAt(board, 3, 1);
    grid.item = ItemFactory.createItem(itemIdNamed('choice1'));
    board.showChanges();
    board.selectBoardGrid(grid);
    // Sends the touch straight to the board's handler, in board coordinates, and not through a
    // `Finger`. The item is selected beforehand, so this counts as a touch on the chosen item.
    board.taps.onTouch(grid.center);
    await waitForWindow(context);
  },
  themes: async (_, context) => {
    const themes = Entry.require(ThemeController);
    themes.gameStart();
    // Unlocks four themes, then chooses one of them, so that the window shows a chosen theme among
    // other unlocked ones.
    for (const id of ['1560003', '1560004', '1560016', '1560019']) themes.unlockBoardTheme(id);
    themes.saveChosenThemeId('1560016');
    await openWindow(context, Entry.require(ThemeViewController));
  },
  beach: () => {
    Entry.require(ThemeController).saveChosenThemeId('1560003');
  },
  chain: (_, context) =>
    openWindow(context, Entry.require(MergeLineViewController), itemIdNamed('fruit5')),
  bargain(_, context) {
    // Fills the slot before the window opens, so that its first drawing has the bargain. Only
    // fruit5 gets a label, and 14,354 seconds read as 3:59:14.
    overrideSlot(boardPorts, {
      bargainLabelFor: (id) => (id === itemIdNamed('fruit5') ? '-30%' : null),
      bargainSecondsLeft: () => 14_354,
    });
    return openWindow(context, Entry.require(MergeLineViewController), itemIdNamed('fruit5'));
  },
  unknown: (_, context) =>
    openWindow(context, Entry.require(MergeLineViewController), itemIdNamed('dessert8')),
};

/**
 * Selects the item in a cell and, if it is a producer, first puts it into a cooldown with `rest`
 * seconds left. Other items are just selected.
 */
function choose(board: GameBoardView, x: number, y: number, rest: number): void {
  const grid = gridAt(board, x, y);
  if (grid.item instanceof ProduceItem) {
    grid.item.produceCount = 0;
    grid.item.recover();
    // Shifts the end by the difference between `rest` and a full round. For a round of 3600 and a
    // rest of 1000, it moves 2600 seconds earlier. `recover` has to run first, as the shift starts
    // from the end that is set by then.
    grid.item.endCoolTimestamp += rest - grid.item.curRoundCdTime;
  }
  board.showChanges();
  board.selectBoardGrid(grid);
}

/**
 * Puts four main orders in progress by their ids, whatever the player's progress. The refresh
 * comes last, so that one pass picks up all of them.
 */
function openOrders(): void {
  const handler = TaskManager.instance.getTaskHandler(TaskType.MainTask);
  for (const id of ['40003', '40018', '40015', '40022']) {
    handler?.setTaskStateWithId(id, TaskState.DoTasking);
  }
  TaskManager.instance.refreshTasks(BoardType.MAIN);
}

// Leaves out `start`, which has no entry, so `--all` does not draw it.
scene.shots = Object.keys(states);
