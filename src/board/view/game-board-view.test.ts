import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { gameBoard } from '../../../content/assets/gameassets/-views/board-2/game_board.prefab';
import { gameBoardBubble } from '../../../content/assets/gameassets/-views/board-2/game_board_bubble.prefab';
import { cellCover } from '../../../content/assets/gameassets/-views/board-2/game_board_cover.prefab';
import { gameBoardEffect } from '../../../content/assets/gameassets/-views/board-2/game_board_effect.prefab';
import { boardBursts } from '../../../content/assets/gameassets/-views/board-2/game_board_effects.skeleton';
import { cellBackground } from '../../../content/assets/gameassets/-views/board-2/game_board_grid.prefab';
import { gameBoardItem } from '../../../content/assets/gameassets/-views/board-2/game_board_item.prefab';
import { cellCornerMarks } from '../../../content/assets/gameassets/-views/board-2/game_board_prompt.prefab';
import { marksBelowCellItem } from '../../../content/assets/gameassets/-views/board-2/game_board_status.prefab';
import { boardWith, cell, itemsOn, useSmallTables } from '../../../tests/support/small-tables';
import { AssetsManager } from '../../core/assets/assets-manager';
import { AudioPath } from '../../core/audio-path';
import { EventManager } from '../../core/event-manager';
import { attachDuringTest, stubSlot } from '../../core/stub-port';
import { TickManager } from '../../core/tick-manager';
import {
  type AssetLookup,
  Atlas,
  faults,
  Node,
  type Point,
  Prefab,
  Rig,
  stage,
  takeSnapshot,
  uiSound,
} from '../../engine';
import { Finger } from '../../engine/host/node/finger';
import { vibrator } from '../../ui/settings/vibration';
import { ViewHarness } from '../../ui/view-harness';
import { tryAutoProduce } from '../model/auto-produce';
import type { BaseItem } from '../model/base-item';
import { announceChangeAndDiscoveries } from '../model/board-change';
import type { BoardData } from '../model/board-data';
import { dropItem } from '../model/drag-items';
import { GameBoardBubble } from '../model/game-board-bubble';
import { BoardType } from '../model/game-board-define';
import { GridChangeSource, ItemState } from '../model/item-define';
import { ItemFactory } from '../model/item-factory';
import { TapProduceItem } from '../model/item-kinds';
import { putItemInBoard, removeItemAndNotify } from '../model/move-items';
import { speedUpItem, startOpeningBox } from '../model/operate-items';
import { boardHooks, orders, player } from '../model/ports';
import { GameBoardView } from './game-board-view';
import { OrdersChangedEvent } from './orders-changed';
import { boardPorts, boardViewHooks, cellIcons } from './ports';

const folder = 'gameassets/-views/board-2/';
const prefabs = [
  cellBackground,
  marksBelowCellItem,
  gameBoardItem,
  cellCover,
  cellCornerMarks,
  gameBoardBubble,
  gameBoardEffect,
];

let harness: ViewHarness;
let board: BoardData;
let view: GameBoardView;
let reported: unknown[];

function prefab(path: string): Prefab {
  const picture = takeSnapshot(new Node('picture').setSize(4, 4));
  const empty = Atlas.from([], { scale: 1, frames: {} });
  const assets: AssetLookup = {
    frame: () => picture,
    asset: (type, name) => {
      if (type === 'prefab') return prefab(name);
      return type === 'atlas' ? empty : new Rig(name, boardBursts, () => picture);
    },
  };
  const data = [gameBoard, ...prefabs].find(({ name }) => path === folder + name);
  if (!data) throw new Error(`There is no prefab "${path}".`);
  return new Prefab(data, path, assets);
}

async function open(items: Readonly<Record<string, string>>, type = BoardType.MAIN): Promise<void> {
  board = boardWith(items, type as BoardData['boardType']);
  view = new GameBoardView();
  view.boardData = board;
  const node = prefab(`${folder}game_board`).instantiate();
  node.setPosition(375, 812);
  stage.root.addChild(node);
  view.bindNode(node);
  view.onOpen();
  await harness.settle(0.1);
}

beforeEach(async () => {
  useSmallTables();
  harness = await ViewHarness.create(async (path) => new Prefab({ name: path }));
  const atlas = Promise.resolve(Atlas.from([], { scale: 1, frames: {} }));
  const silence = new Promise(() => {});
  Object.assign(AssetsManager.instance, {
    loadAtlasAsync: () => atlas,
    loadAudioAsync: () => silence,
  });
  reported = [];
  faults.report = (error) => reported.push(error);
});

afterEach(() => {
  view.onClose();
  view.vm_destroy();
  harness.destroy();
  expect(reported).toEqual([]);
});

const at = (place: string): Point => view.toScreen(cell(board, place).center);
const shown = (place: string): string | undefined => {
  const { itemView } = view.cellOf(cell(board, place));
  return itemView.node.active ? itemView.shownItem?.itemId : undefined;
};

/**
 * Waits until all animations have ended, then checks that the player sees exactly what the board
 * holds.
 */
function expectViewMatchesBoard(): void {
  harness.screen.wait(2);
  for (const { grid, itemView } of view.cells) {
    const item = grid.item?.isInvisible ? null : grid.item;
    expect(itemView.node.active ? itemView.shownItem : null).toBe(item);
    expect(itemView.pose).toMatchObject({ scale: 1, squash: 0, x: 0, y: 0, lift: 0 });
  }
  expect(view.animationLayer.node.children.map(({ name }) => name)).toEqual([]);
}

it('shows a single bubble after a merge, and lets the player drag items below it meanwhile', async () => {
  useSmallTables({ wood2: { bubbleProb: 100 } });
  vi.spyOn(player, 'level').mockReturnValue(9);
  await open({ '2,2': 'wood1', '4,4': 'wood1' });
  harness.finger.drag(at('2,2'), at('4,4'));
  harness.screen.wait(0.2);
  harness.finger.drag(at('4,4'), at('2,2'));
  expect(itemsOn(board)).toEqual({ '2,2': 'wood2' });
  harness.screen.wait(1);
  const seen = [...view.node.walk()].filter(({ name }) => name === gameBoardBubble.name);
  expect([board.gameBubbles.length, seen.length]).toEqual([1, 1]);
  vi.restoreAllMocks();
});

it.each([0, 1, 4])(
  'puts bubbles that start from the same cell next to each other, with %i cells covered',
  async (count) => {
    await open({ '5,5': 'wood1', '5,6': 'wood1', '6,5': 'wood1', '6,6': 'wood1' });
    for (const grid of board.gameBoard.boardGrids.filter(({ item }) => item).slice(0, count)) {
      if (grid.item) grid.item.state = ItemState.Invisible;
    }
    const bubbles = ['wood2', 'wood3'].map((itemId) => {
      const bubble = new GameBoardBubble(ItemFactory.createItem(itemId) as BaseItem);
      bubble.position = cell(board, '4,4').center;
      board.addBubble(bubble);
      view.bubbleLayer.floatToHarmlessPlace(bubble);
      return bubble;
    });
    harness.screen.wait(1);
    const found = bubbles.map(({ position }) => view.bubbleLayer.hitTest(position)?.bubble);
    expect(found).toEqual(bubbles);
  },
);

it('lets a bubble cover no item while a cell is empty', async () => {
  await open({ '6,6': 'wood2', '6,7': 'tree2', '5,6': 'wood1' });
  const bubble = new GameBoardBubble(ItemFactory.createItem('wood3') as BaseItem);
  bubble.position = cell(board, '6,6').center;
  board.addBubble(bubble);
  view.bubbleLayer.floatToHarmlessPlace(bubble);
  harness.screen.wait(1);
  const items = board.gameBoard.boardGrids.filter(({ item }) => item);
  expect(items.filter(({ center }) => view.bubbleLayer.hitTest(center))).toEqual([]);
});

it('moves a bubble away when an item appears below it', async () => {
  await open({ '1,1': 'wood2' });
  const [bubble] = ['6,8', '3,8'].map((place, index) => {
    const one = new GameBoardBubble(ItemFactory.createItem(`wood${index + 2}`) as BaseItem);
    one.position = cell(board, place).center;
    board.addBubble(one);
    return one;
  }) as [GameBoardBubble, GameBoardBubble];
  view.showChanges();
  const { gameBoard } = board;
  while (!gameBoard.isFull) {
    putItemInBoard(board, ItemFactory.createItem('wood1') as BaseItem, at('1,1'));
    view.showChanges();
    harness.screen.wait(1);
    const items = gameBoard.boardGrids.filter(({ isEmpty }) => !isEmpty);
    expect(items.filter(({ center }) => view.bubbleLayer.hitTest(center))).toEqual([]);
  }
  expect(view.bubbleLayer.hitTest(bubble.position)?.bubble).toBe(bubble);

  // A bubble stays where the player pushes it.
  const { center } = cell(board, '2,2');
  view.bubbleLayer.onDragBubble(bubble.position);
  view.bubbleLayer.onDragBubbleMove(center);
  view.bubbleLayer.onDragBubbleEnd();
  view.showChanges();
  expect(bubble.position).toEqual(center);
});

it('moves a bubble away without covering a machine', async () => {
  await open({ '5,0': 'oven1', '5,1': 'oven1', '6,0': 'oven1', '6,1': 'oven1' });
  const bubble = new GameBoardBubble(ItemFactory.createItem('wood3') as BaseItem);
  bubble.position = cell(board, '4,0').center;
  board.addBubble(bubble);
  view.showChanges();
  while (!board.gameBoard.isFull) {
    putItemInBoard(board, ItemFactory.createItem('wood1') as BaseItem, bubble.position);
  }
  view.showChanges();
  harness.screen.wait(1);
  const [from, to] = [cell(board, '5,0').center, cell(board, '6,1').center];
  const middle = { x: (from.x + to.x) / 2, y: (from.y + to.y) / 2 };
  expect(view.bubbleLayer.hitTest(bubble.position)?.bubble).toBe(bubble);
  expect(view.bubbleLayer.hitTest(middle)?.bubble).toBeUndefined();
});

describe('taps', () => {
  it('choose a producer, then let it produce into the next free cell', async () => {
    await open({ '3,3': 'tree2' });
    harness.finger.tap(at('3,3'));
    expect(view.selectItem).toBe(cell(board, '3,3'));
    expect(Object.keys(itemsOn(board))).toHaveLength(1);
    harness.finger.tap(at('3,3'));
    // The board has the product at once, but the player sees it only when it arrives.
    expect(Object.keys(itemsOn(board))).toHaveLength(2);
    const place = Object.keys(itemsOn(board)).find((one) => one !== '3,3') ?? '';
    expect(shown(place)).toBeUndefined();
    // A touch on the product's cell ends its flight.
    harness.finger.press(at(place));
    expect(shown(place)).toMatch(/^wood/);
    harness.finger.release();
    expectViewMatchesBoard();
  });

  it('still count when the thumb slips, unless it takes too long', async () => {
    await open({ '3,3': 'tree2' });
    const tree = at('3,3');
    const slip = (seconds: number) => {
      harness.finger.press(tree).moveTo({ x: tree.x + 20, y: tree.y - 8 });
      harness.screen.wait(seconds);
      harness.finger.release();
    };
    for (const seconds of [0.05, 0.05, 0.3, 0.05]) slip(seconds);
    // The four touches choose the producer, use it, drag it a little, and use it again.
    expect(Object.keys(itemsOn(board))).toHaveLength(3);
    expectViewMatchesBoard();

    const bubble = new GameBoardBubble(ItemFactory.createItem('wood1') as BaseItem);
    bubble.position = cell(board, '3,3').center;
    board.addBubble(bubble);
    view.refresh();
    harness.screen.wait(1);
    const select = vi.spyOn(view, 'selectBubble');
    slip(0.05);
    expect(select).toHaveBeenCalledOnce();
  });

  it('never use up the item that takes the place of an emptied bag while the thumb keeps tapping', async () => {
    await open({ '3,3': 'bag1', '5,5': 'tree2' });
    for (let count = 0; count < 9; count++) {
      harness.finger.tap(at('3,3'));
      harness.screen.wait(0.2);
    }
    expect(Object.values(itemsOn(board)).sort()).toEqual(['star1', 'star1', 'tree2']);
    // After a pause, a tap uses the item.
    harness.screen.wait(0.5);
    harness.finger.tap(at('3,3'));
    expect(Object.values(itemsOn(board)).sort()).toEqual(['star1', 'tree2']);
    expect([view.chosen, view.selectItem]).toEqual([null, null]);
  });

  it('keep an item chosen when it moves to another cell, but not when it is gone', async () => {
    await open({ '1,1': 'tree2', '2,2': 'wood1' });
    harness.finger.tap(at('1,1'));
    dropItem(board, cell(board, '1,1'), cell(board, '2,2'));
    harness.screen.wait(0.1);
    expect(view.selectItem).toBe(cell(board, '2,2'));
    expect(view.marks.chosenGrid).toBe(cell(board, '2,2'));
    removeItemAndNotify(cell(board, '2,2'), GridChangeSource.TAKE);
    announceChangeAndDiscoveries(board);
    harness.screen.wait(0.1);
    expect([view.chosen, view.marks.chosenGrid]).toEqual([null, null]);
  });

  it('open no choice for a box that was stored during its opening animation', async () => {
    const choose = vi.fn(async () => 'wood5');
    stubSlot(boardPorts, { chooseFromBox: choose });
    await open({ '1,1': 'choice1' });
    harness.finger.tap(at('1,1')).tap(at('1,1'));
    removeItemAndNotify(cell(board, '1,1'), GridChangeSource.WAREHOUSE);
    announceChangeAndDiscoveries(board);
    await harness.settle(1);
    await harness.settle();
    expect(choose).not.toHaveBeenCalled();
  });

  it('use an item in its current cell when the player has answered the question', async () => {
    await open({ '1,1': 'choice1', '2,2': 'wood1' });
    let choose: (itemId: string) => void = () => {};
    stubSlot(boardPorts, { chooseFromBox: () => new Promise((resolve) => (choose = resolve)) });
    harness.finger.tap(at('1,1')).tap(at('1,1')).tap(at('1,1')).drag(at('1,1'), at('4,4'));
    await harness.settle(1);
    await harness.settle();
    choose('wood5');
    await harness.settle();
    expect(itemsOn(board)).toEqual({ '4,4': 'wood5', '2,2': 'wood1' });
    expectViewMatchesBoard();
  });
});

const busy = { '1,1': 'wood1', '3,1': 'wood1', '5,5': 'wood2', '6,6': 'wood2', '4,4': 'tree2' };

it.each([
  ['about one pair', busy, 2],
  ['about a producer if nothing can be merged', { '1,1': 'wood1', '4,4': 'tree2' }, 1],
  ['about nothing if no move is possible', { '1,1': 'wood1' }, 0],
])(
  'gives a hint %s after three seconds without a touch, and stops at the next one',
  async (_, items, count) => {
    await open(items);
    const moving = () =>
      view.cells.filter(({ itemView }) => itemView.pose.x !== 0 || itemView.pose.y !== 0);
    harness.screen.wait(2.7);
    expect(moving()).toEqual([]);
    harness.screen.wait(0.3);
    const helped = moving().map(({ grid }) => grid.item?.itemId);
    expect(helped).toHaveLength(count);
    expect(new Set(helped).size).toBe(Math.min(count, 1));
    harness.finger.tap(at('0,8'));
    harness.screen.wait(0.5);
    expect(moving()).toEqual([]);
  },
);

it('no longer gives hints about items that an order wants now', async () => {
  await open({ '1,1': 'wood1', '3,1': 'wood1', '4,4': 'tree2' });
  harness.screen.wait(3);
  stubSlot(orders, { getAllNeedItemIds: () => ['wood1'] });
  EventManager.dispatch(OrdersChangedEvent, BoardType.MAIN);
  harness.screen.wait(2.2);
  const moving = view.cells.filter(({ itemView: { pose } }) => pose.x || pose.y);
  expect(moving.map(({ grid }) => grid.item?.itemId)).toEqual(['tree2']);
});

it('gives hints about a pair and opened boxes even while an order shows a next step', async () => {
  attachDuringTest(boardViewHooks.showNextStep, () => true);
  await open({ '1,1': 'wood1', '3,1': 'wood1', '5,5': 'box1', '4,4': 'tree2' });
  startOpeningBox(board, cell(board, '5,5'));
  speedUpItem(board, cell(board, '5,5'), 60);
  harness.screen.wait(3);
  const moving = view.cells.filter(
    ({ itemView }) => itemView.pose.x !== 0 || itemView.pose.y !== 0,
  );
  expect(moving.map(({ grid }) => grid.item?.itemId)).toEqual(['wood1', 'wood1', 'box1']);
});

it("shows an event's icon on its item's cell, but not while the item is dragged", async () => {
  let butterflyOn = 'wood2';
  const leave = vi.fn((node: Node) => node.destroy());
  attachDuringTest(cellIcons, {
    isShownOn: ({ itemId }) => itemId === butterflyOn,
    create: () => new Node('butterfly'),
    playRemoval: leave,
  });
  const icons = () =>
    [...view.node.walk()]
      .filter((node) => node.name === 'butterfly' && node.activeInHierarchy)
      .map((node) => node.worldPosition);
  await open({ '1,1': 'wood2', '3,1': 'wood1' });
  expect(icons()).toEqual([at('1,1')]);
  harness.finger.press(at('1,1')).moveTo(at('4,4'));
  harness.screen.wait(1.5);
  expect(icons()).toEqual([]);
  harness.finger.release();
  harness.screen.wait(0.5);
  expect(icons()).toEqual([at('4,4')]);
  expect(leave).not.toHaveBeenCalled();

  butterflyOn = '';
  view.refresh();
  expect(leave).toHaveBeenCalledOnce();
  butterflyOn = 'wood2';
  view.refresh();
  expect(icons()).toEqual([at('4,4')]);
});

it('shows changes that the rules make on their own', async () => {
  attachDuringTest(boardHooks.changed, tryAutoProduce);
  await open({ '1,1': 'wood1', '3,1': 'wood1', '5,5': 'hen1' });
  cell(board, '5,5').item?.advanceTo(TickManager.timestamp + 30);
  dropItem(board, cell(board, '1,1'), cell(board, '3,1'));
  expect(Object.values(itemsOn(board)).sort()).toEqual(['hen1', 'wood1', 'wood1', 'wood2']);
  expectViewMatchesBoard();
});

it('hides an automatic product until it has landed, even if the view is refreshed before its flight', async () => {
  await open({ '5,5': 'hen1' });
  cell(board, '5,5').item?.advanceTo(TickManager.timestamp + 30);
  tryAutoProduce(board);
  view.refresh();
  const born = board.gameBoard.boardGrids.find(({ item }) => item?.itemId === 'wood1');
  const isShown = () => born && view.cellOf(born).itemView.node.active;
  expect(isShown()).toBe(false);
  harness.screen.wait(1);
  expect(isShown()).toBe(true);
});

describe('a drag', () => {
  const items = { '1,1': 'wood1', '3,1': 'wood1', '5,1': 'wood2', '5,3': 'wood3' };

  it.each([
    ['merges equal items', '3,1', { '3,1': 'wood2', '5,1': 'wood2', '5,3': 'wood3' }],
    [
      'moves to a free cell',
      '1,3',
      { '1,3': 'wood1', '3,1': 'wood1', '5,1': 'wood2', '5,3': 'wood3' },
    ],
    ['changes places', '5,1', { '1,1': 'wood2', '3,1': 'wood1', '5,1': 'wood1', '5,3': 'wood3' }],
    ['comes back from a covered cell', '5,3', items],
    ['comes back from beside the board', '', items],
  ])('%s', async (_, target, after) => {
    await open(items);
    const covered = cell(board, '5,3').item;
    if (covered) covered.state = ItemState.Invisible;
    const end = target ? at(target) : { x: 375, y: 100 };
    harness.finger.press(at('1,1')).moveTo({ x: end.x, y: end.y + 5 });
    const [held] = view.animationLayer.node.children;
    expect(held?.worldPosition.y).toBeCloseTo(end.y + 5);
    expect(itemsOn(board)).toEqual(items);
    harness.finger.release();
    expect(itemsOn(board)).toEqual(after);
    expectViewMatchesBoard();
  });

  it.each([BoardType.CUP, BoardType.CHEF, BoardType.AUTUMN])('merges on board %s', async (type) => {
    await open({ '1,1': 'wood1', '4,4': 'wood1' }, type);
    harness.finger.drag(at('1,1'), at('4,4'));
    expect(itemsOn(board)).toMatchObject({ '4,4': 'wood2' });
    expectViewMatchesBoard();
  });

  it.each([
    ['merges with an equal one', 'wood2', { '3,4': 'wood3' }],
    ["doesn't use up a saw", 'saw1', { '2,4': 'saw1', '3,4': 'wood2' }],
    ["doesn't use up a wand", 'wand1', { '2,4': 'wand1', '3,4': 'wood2' }],
  ])('that ends next to an item %s', async (_, itemId, after) => {
    await open({ '6,6': itemId, '3,4': 'wood2' });
    const { x, y } = at('2,4');
    harness.finger.drag(at('6,6'), { x: x + 40, y });
    expect(itemsOn(board)).toEqual(after);
  });

  it('that ends over a machine is meant for the machine, even if an equal item is close', async () => {
    const items = { '6,6': 'wood2', '2,4': 'oven1', '3,4': 'wood2' };
    await open(items);
    const { x, y } = at('2,4');
    harness.finger.drag(at('6,6'), { x: x + 40, y });
    expect(itemsOn(board)).toEqual(items);
  });

  it('can take the result of a merge before its animation has ended', async () => {
    await open({ '1,1': 'wood1', '3,1': 'wood1', '5,1': 'wood2' });
    harness.finger.drag(at('1,1'), at('3,1'), 0.05).drag(at('3,1'), at('5,1'), 0.05);
    expect(itemsOn(board)).toEqual({ '5,1': 'wood3' });
    expectViewMatchesBoard();
  });

  it('to a juicer shows the products only when they fly out', async () => {
    await open({ '1,1': 'wood5', '3,1': 'juicer1' });
    harness.finger.press(at('1,1')).moveTo(at('3,1')).release();
    expect(Object.values(itemsOn(board)).sort()).toEqual(['juicer1', 'star1', 'star2']);
    expect(Object.keys(itemsOn(board)).flatMap((place) => shown(place) ?? [])).toEqual(['juicer1']);
    expectViewMatchesBoard();
  });

  it.each([
    ['to a free cell', 'wood1', '', AudioPath.SFX_BUTTONPRESS],
    ['of a saw', 'saw1', 'wood3', AudioPath.SFX_BUTTONPRESS],
    ['to a juicer', 'wood5', 'juicer1', AudioPath.SFX_BUTTONPRESS],
    ['of an hourglass', 'glass1', 'tree2', AudioPath.SFX_EXTRATIME],
  ])('%s plays one sound and vibrates once', async (_, itemId, target, sound) => {
    await open(target ? { '1,1': itemId, '3,1': target } : { '1,1': itemId });
    const { item } = cell(board, '3,1');
    if (item instanceof TapProduceItem) {
      item.minusProduceCount(4);
      item.recover();
    }
    const play = vi.spyOn(uiSound, 'play');
    const vibrate = vi.fn();
    stubSlot(vibrator, { vibrate });
    harness.finger.drag(at('1,1'), at('3,1'));
    harness.screen.wait(1);
    expect(play.mock.calls.map(([name]) => name)).toEqual([sound]);
    expect(vibrate).toHaveBeenCalledOnce();
    play.mockRestore();
  });

  it('changes nothing when the system takes the touch away', async () => {
    await open(items);
    harness.finger.press(at('1,1')).moveTo(at('3,1')).cancel();
    expect(itemsOn(board)).toEqual(items);
    expectViewMatchesBoard();
  });

  it('is not disturbed by a second finger', async () => {
    await open(items);
    const second = new Finger(harness.screen, 2);
    harness.finger.press(at('1,1')).moveTo(at('2,2'));
    second.drag(at('5,1'), at('6,6')).tap(at('5,1'));
    harness.finger.moveTo(at('3,1')).release();
    expect(itemsOn(board)).toEqual({ '3,1': 'wood2', '5,1': 'wood2', '5,3': 'wood3' });
    expectViewMatchesBoard();
  });

  it('works while the hand that holds the phone rests on the board', async () => {
    await open(items);
    const palm = new Finger(harness.screen, 2).press(at('5,1'));
    harness.finger.press(at('5,3'));
    palm.cancel();
    harness.finger.release();
    expect(view.chosen?.itemId).toBe('wood3');
    palm.press(at('5,1'));
    harness.finger.drag(at('1,1'), at('3,1'));
    palm.moveBy(30, 0).release();

    palm.press(at('5,1')).moveBy(30, 0);
    harness.screen.wait(2);
    harness.finger.tap(at('5,3'));
    palm.release();
    expect(view.chosen?.itemId).toBe('wood3');
    expect(itemsOn(board)).toEqual({ '3,1': 'wood2', '5,1': 'wood2', '5,3': 'wood3' });
    expectViewMatchesBoard();
  });

  it('ends when an order takes the dragged item', async () => {
    await open(items);
    harness.finger.press(at('1,1')).moveTo(at('2,2'));
    removeItemAndNotify(cell(board, '1,1'), GridChangeSource.TAKE);
    announceChangeAndDiscoveries(board);
    harness.screen.wait(0.05);
    harness.finger.moveTo(at('3,1')).release();
    expect(itemsOn(board)).toEqual({ '3,1': 'wood1', '5,1': 'wood2', '5,3': 'wood3' });
    expectViewMatchesBoard();
  });
});

it('shows what the board holds after random touches at random moments', async () => {
  await open({ '3,3': 'tree3', '2,2': 'tree2', '4,4': 'wand1', '5,5': 'saw1', '1,1': 'star1' });
  let state = 7;
  const chance = (count: number): number => {
    state = (state * 48271) % 0x7fffffff;
    return state % count;
  };
  const fingers = [harness.finger, new Finger(harness.screen, 2)];
  const somewhere = (): Point => at(`${chance(7)},${chance(9)}`);
  for (let step = 0; step < 1500; step++) {
    const finger = fingers[chance(8) === 0 ? 1 : 0] as Finger;
    const acts = [
      () => finger.press(somewhere()),
      () => finger.moveTo(somewhere()),
      () => finger.moveTo(somewhere()),
      () => finger.release(),
      () => finger.tap(at('3,3')),
      () => chance(10) === 0 && finger.cancel(),
    ];
    acts[chance(acts.length)]?.();
    if (chance(3) === 0) harness.screen.wait(chance(20) / 60);
  }
  for (const finger of fingers) finger.release();
  expectViewMatchesBoard();
});
