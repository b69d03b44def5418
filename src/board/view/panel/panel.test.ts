/*
 * Plays the board and its bottom panel through simulated touches, then checks which items are left
 * and how many diamonds were paid. The setup rebuilds the harness, the board and both views, so
 * each test begins with the same three items. Time moves only as a test asks: by running the
 * screen, by shifting the clock of TickManager, or by emitting a second by hand. A test that
 * expects a question has to wait until it is on the screen before it taps an answer.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { boardWith, cell, itemsOn, useSmallTables } from '../../../../tests/support/small-tables';
import { AssetBundleInfoChecker } from '../../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../../core/assets/assets-manager';
import { Entry } from '../../../core/entry';
import { ViewLayer } from '../../../core/framework-enum';
import { Logger } from '../../../core/logger';
import { TickManager } from '../../../core/tick-manager';
import type { Node } from '../../../engine';
import { Finger, findVisibleNode } from '../../../engine/host/node/finger';
import { adsFeature } from '../../../platform/ads/feature';
import { GameAdManager } from '../../../platform/ads/game-ad-manager';
import { playerFeature } from '../../../player/feature';
import { PlayerManager } from '../../../player/player-manager';
import { playerHooks } from '../../../player/ports';
import { ResourceType } from '../../../player/resource-type';
import { MainUI } from '../../../ui';
import { mainScreenFeature } from '../../../ui/main-screen-feature';
import { ViewHarness } from '../../../ui/view-harness';
import { BoardController } from '../../model/board-controller';
import type { BoardData } from '../../model/board-data';
import { advanceBoard } from '../../model/board-time';
import { boardRulesFeature } from '../../model/feature';
import { GameBoardBubble } from '../../model/game-board-bubble';
import { BoardType } from '../../model/game-board-define';
import { ItemFactory } from '../../model/item-factory';
import { startOpeningBox } from '../../model/operate-items';
import { orders } from '../../model/ports';
import type { BoxProduceItem, ProduceItem } from '../../model/produce-item';
import { wareHouse } from '../../model/ware-house';
import { boardScreensFeature } from '../feature';
import { GameBoardView } from '../game-board-view';
import { BoardBottomView } from './board-bottom-view';

let harness: ViewHarness;
let board: BoardData;
let view: GameBoardView;
let bottom: BoardBottomView;

beforeEach(async () => {
  Logger.divert(() => {});
  harness = await ViewHarness.create((path) =>
    AssetsManager.instance.loadAssetAsync(path, 'prefab'),
  );
  await AssetBundleInfoChecker.start();
  // The prices fall on both sides of the limit of 200 diamonds above which the player is asked.
  // Unlocking a wood3 bubble for 300 raises a question, while 20 for wood5 would be paid at once.
  useSmallTables({
    tree3: { cdTime: 100_000, sellPrice: -1 },
    wood3: { bubblePrice: 300 },
    wood5: { bubblePrice: 20 },
  });
  await harness.start(
    playerFeature,
    mainScreenFeature,
    boardRulesFeature,
    boardScreensFeature,
    adsFeature,
  );
  PlayerManager.instance.userData.playerData.level = 9;
  // The expectations about the whole board start from these three. The producer is tree3, and the
  // two wood items are there to be chosen, sold or stored.
  board = boardWith({ '1,1': 'tree3', '3,3': 'wood3', '5,5': 'wood1' });
  view = new GameBoardView();
  view.boardData = board;
  const boardNode = await place('board-2/game_board', 100);
  view.bindNode(boardNode);
  bottom = new BoardBottomView(BoardType.MAIN);
  bottom.bindNode(await place('boardpage/board_bottom_view', -560));
  const { gameItemInfoView: panel } = bottom;
  bottom.gameBoardView = view;
  // Of these calls only btnFlash has an effect, on the real panel. The other two give the board no
  // target for animations and nothing to scroll.
  view.delegate = {
    btnFlash: () => panel.btnFlash(),
    receiveWorldPositionForAnimation: () => null,
    scrollToBoxAndDelayCount: () => undefined,
  };
  view.onOpen();
  await harness.settle(0.1);
});

afterEach(async () => {
  // Whatever still runs comes to rest while its nodes exist. The views go before the harness,
  // because their nodes hang on its screen.
  await harness.settle();
  bottom.vm_destroy();
  view.vm_destroy();
  harness.destroy();
});

/**
 * Puts an instance of a prefab on the content layer at height y, where fingers can reach its nodes
 * by name. The screen has to keep running while the prefab loads, so the promise is handed to it
 * instead of being awaited directly.
 */
async function place(name: string, y: number): Promise<Node> {
  const path = `gameassets/-views/${name}`;
  const prefab = await harness.screen.runUntilSettled(
    AssetsManager.instance.loadAssetAsync(path, 'prefab'),
  );
  const node = prefab.instantiate();
  MainUI.uiContainerForLayer(ViewLayer.Content)?.addChild(node);
  node.y = y;
  return node;
}

const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);
const setDiamonds = (count: number) =>
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Diamond, count);
const isShown = (path: string) => findVisibleNode(path) !== null;

/** Waits for the question. Its prefab is read from the disk, which takes real time. */
const questionAppears = async () => {
  // The assertion is repeated until it holds, for at most 4000 milliseconds of real time, while
  // the screen goes on running.
  const isThere = () => expect(isShown('sale_prompt_view/panel')).toBe(true);
  await harness.screen.runUntilSettled(vi.waitFor(isThere, 4000));
  await harness.settle(0.8);
};

/** Empties the producer, sets its refill to this many seconds, and chooses it. */
function chooseEmptyProducer(seconds: number): ProduceItem {
  // The price follows from the seconds: 3600 cost 20 diamonds and 90,000 cost 500, which is one
  // for every 180 seconds. The end time is written after recover(), so that this value stands, and
  // the cell is chosen last, so that the panel meets a producer that is already empty.
  const item = cell(board, '1,1').item as ProduceItem;
  item.produceCount = 0;
  item.recover();
  item.endCoolTimestamp = TickManager.timestamp + seconds;
  view.selectBoardGrid(cell(board, '1,1'));
  // The row arranges its buttons in the next frame.
  harness.screen.wait(1 / 60);
  return item;
}

test('a small price is paid with one tap, and only if the player has enough diamonds', () => {
  // An hour costs 20 diamonds. That is below the limit for a question, so the tap goes straight to
  // the payment. With 19 nothing changes, and with 30 the producer is refilled and 10 are left.
  const item = chooseEmptyProducer(3600);
  setDiamonds(19);
  harness.finger.tap('speed_up_diamonds');
  expect([item.canProduce, diamonds()]).toEqual([false, 19]);
  setDiamonds(30);
  harness.screen.wait(0.5);
  harness.finger.tap('speed_up_diamonds');
  expect([item.canProduce, diamonds()]).toEqual([true, 10]);
  // A refilled producer has no speed-up on offer, so the button's node is switched off.
  expect(isShown('speed_up_diamonds')).toBe(false);
});

test('a paid button that appears because the player has chosen another item accepts the next tap', () => {
  const touch = (grid: string) => harness.finger.tap(view.toScreen(cell(board, grid).center));
  const item = chooseEmptyProducer(3600);
  setDiamonds(30);
  harness.screen.wait(1);
  touch('3,3');
  expect(isShown('operate_btns/sale')).toBe(true);
  // There is deliberately no wait before the next tap. The row changes while the player touches
  // the board, so OperateButtons doesn't treat the new button as a surprise and doesn't make it
  // ignore taps.
  touch('1,1');
  harness.finger.tap('speed_up_diamonds');
  expect([item.canProduce, diamonds()]).toEqual([true, 10]);
});

test("a high price needs an answer, and isn't taken if the producer has been refilled meanwhile", async () => {
  setDiamonds(1000);
  const item = chooseEmptyProducer(90_000);
  harness.finger.tap('speed_up_diamonds');
  await questionAppears();
  // The refill finishes while the question is open. The yes then comes for an offer that no longer
  // exists, so it must cost nothing, and all 1000 diamonds remain.
  item.endCoolTimestamp = TickManager.timestamp;
  item.advanceTo(TickManager.timestamp);
  harness.finger.tap('pay_btn');
  await harness.settle();
  expect([item.canProduce, diamonds()]).toEqual([true, 1000]);

  // The same item is used again to show that the answered question has released it. If it still
  // counted as undecided, this tap would be ignored and no question would appear.
  chooseEmptyProducer(90_000);
  harness.finger.tap('speed_up_diamonds');
  await questionAppears();
  harness.finger.tap('pay_btn');
  await harness.settle();
  expect([item.canProduce, diamonds()]).toEqual([true, 500]);
});

test("a bubble's time stops during the question, and continues after a no", async () => {
  const passSecond = () => playerHooks.secondPassed.emit(1, TickManager.timestamp);
  BoardController.boardDatas.set(BoardType.MAIN, board);
  setDiamonds(1000);
  const bubble = new GameBoardBubble(ItemFactory.createItem('wood3')!);
  board.addBubble(bubble);
  view.selectBubble(bubble);
  harness.finger.tap('unlock_diamonds');
  await questionAppears();
  // One second is passed before the reading, so that the value is taken with the question already
  // open. Five more seconds on the screen must not change it.
  passSecond();
  const left = bubble.secondsLeft;
  await harness.settle(5);
  expect(bubble.secondsLeft).toBe(left);
  harness.finger.tap('cancel_btn');
  await harness.settle(1);
  passSecond();
  await harness.settle(5);
  // The bound is loose on purpose: of the five seconds, more than two have to be gone. It proves
  // that the time runs again without depending on the exact moment of each tick.
  expect(bubble.secondsLeft).toBeLessThan(left - 2);
  expect([board.gameBubbles.length, diamonds()]).toEqual([1, 1000]);
  harness.finger.tap('unlock_diamonds');
  await questionAppears();
  harness.finger.tap('pay_btn');
  await harness.settle();
  // The yes takes the 300 diamonds of the wood3 bubble from 1000 and removes the bubble from the
  // board.
  expect([board.gameBubbles.length, diamonds()]).toEqual([0, 700]);
  await harness.settle(1);
  expect(findVisibleNode('no_data_hint')?.opacity).toBe(255);
});

test("a bubble's time stops during its video, even after a double tap", async () => {
  BoardController.boardDatas.set(BoardType.MAIN, board);
  const videos = Entry.require(GameAdManager);
  // Holds the function that ends the video. It does nothing until the mocked ad starts and puts
  // its own resolve here, so the test decides how long the video lasts.
  let end = (): void => {};
  vi.spyOn(videos, 'getHasVideoByAdSpot').mockReturnValue(true);
  vi.spyOn(videos, 'showRewardAd').mockImplementation(async (_, grant) => {
    await new Promise<void>((resolve) => {
      end = resolve;
    });
    // The reward is granted before the ad reports success. The grant gives the yes, and the
    // returned true keeps payByVideo from adding a no.
    grant();
    return true;
  });
  const bubble = new GameBoardBubble(ItemFactory.createItem('wood5')!);
  board.addBubble(bubble);
  TickManager.syncTimestamp(TickManager.timestamp + 100);
  view.selectBubble(bubble);
  harness.screen.wait(1 / 60);
  harness.finger.tap('unlock_video');
  await harness.settle(0.3);
  // This tap has to be ignored, because the item is undecided while its video plays. A second
  // video would also replace the function in `end`, and the first would never finish.
  harness.finger.tap('unlock_video');
  await harness.settle(0.3);
  // The board lives through thirty seconds during the video. The bubble must survive them, or
  // there would be nothing left to unlock when the reward comes.
  TickManager.syncTimestamp(TickManager.timestamp + 30);
  advanceBoard(board, TickManager.timestamp);
  end();
  await harness.settle();
  expect(Object.values(itemsOn(board))).toContain('wood5');
});

test("a double tap opens a box, but doesn't pay for speeding it up", () => {
  setDiamonds(10);
  cell(board, '0,0').item = ItemFactory.createItem('box1');
  view.selectBoardGrid(cell(board, '0,0'));
  harness.finger.tap('unlock_free');
  // The tap on the free button replaced it with a paid one, which ignores taps for a moment. A tap
  // after 0.3 seconds is still swallowed, while one after 0.9 seconds in all counts and costs 1
  // diamond.
  harness.screen.wait(0.3);
  harness.finger.tap('speed_up_diamonds');
  expect(diamonds()).toBe(10);
  harness.screen.wait(0.6);
  harness.finger.tap('speed_up_diamonds');
  expect(diamonds()).toBe(9);
});

test('a sale button sells the item for which it was pressed, even if another finger chooses a different one meanwhile', () => {
  view.selectBoardGrid(cell(board, '5,5'));
  harness.screen.wait(1);
  // The button fixes its item and offer when it is pressed, not when it is released. The second
  // finger chooses wood3 in between, yet the release still sells wood1.
  harness.finger.press('operate_btns/sale');
  new Finger(harness.screen, 2).tap(view.toScreen(cell(board, '3,3').center));
  harness.finger.release();
  expect(itemsOn(board)).toEqual({ '1,1': 'tree3', '3,3': 'wood3' });
});

test('an item that an order wants is sold only after a question', async () => {
  vi.spyOn(orders, 'getAllNeedItemIds').mockReturnValue(['wood1']);
  // Lets the board take in the mocked orders before the item is chosen. An item that an order
  // needs is never sold without a question, whatever its price.
  view.showChanges();
  view.selectBoardGrid(cell(board, '5,5'));
  harness.finger.tap('operate_btns/sale');
  await questionAppears();
  harness.finger.tap('cancel_btn');
  await harness.settle();
  expect(itemsOn(board)).toHaveProperty(['5,5']);
  // The orders object is shared by the tests, so without this wood1 would remain wanted in the
  // ones that follow.
  vi.restoreAllMocks();
});

test('an item whose sale was refused because another question was loading can be sold afterwards', async () => {
  vi.spyOn(orders, 'getAllNeedItemIds').mockReturnValue(['wood1', 'wood3']);
  view.showChanges();
  const sell = (place: string) => {
    view.selectBoardGrid(cell(board, place));
    harness.screen.wait(0.6);
    harness.finger.tap('operate_btns/sale');
  };
  // In the first round wood3 is put up for sale while the question about wood1 is still loading,
  // so it is refused and only wood1 is sold. The second round sells wood3, which works only if the
  // refusal counted as a no and released the item.
  for (const places of [['5,5', '3,3'], ['3,3']]) {
    for (const place of places) sell(place);
    await questionAppears();
    harness.finger.tap('sell_btn');
    await harness.settle();
  }
  expect(itemsOn(board)).toEqual({ '1,1': 'tree3' });
  vi.restoreAllMocks();
});

test('a box that the player has opened merges only after a question', async () => {
  cell(board, '0,0').item = ItemFactory.createItem('box1');
  cell(board, '6,6').item = ItemFactory.createItem('box1');
  startOpeningBox(board, cell(board, '6,6'));
  // Taken after the box has started to open, so that a no can be compared with exactly this state.
  const before = itemsOn(board);
  const merge = async (answer: string) => {
    const [from, to] = ['0,0', '6,6'].map((place) => view.toScreen(cell(board, place).center));
    harness.finger.drag(from!, to!);
    await questionAppears();
    harness.finger.tap(answer);
    await harness.settle();
  };
  await merge('cancel_btn');
  expect(itemsOn(board)).toEqual(before);
  // The button for yes is 'sell_btn' here, as for sales. Questions that show a price in diamonds
  // are answered with 'pay_btn'.
  await merge('sell_btn');
  expect(itemsOn(board)).toEqual({ '1,1': 'tree3', '3,3': 'wood3', '5,5': 'wood1', '6,6': 'box2' });
});

test('a question closes with its board, and counts as a no', async () => {
  setDiamonds(1000);
  chooseEmptyProducer(90_000);
  harness.finger.tap('speed_up_diamonds');
  await questionAppears();
  // Nobody taps an answer here. Closing the board has to take the question away and leave the 500
  // diamonds for the speed-up unpaid.
  view.onClose();
  await harness.settle();
  expect([isShown('sale_prompt_view/panel'), diamonds()]).toEqual([false, 1000]);
});

test('items can be dropped on the warehouse until it is full', () => {
  const { unclaimedData } = PlayerManager.instance.userData;
  // Just one of the two slots is unlocked, so the warehouse is full after a single item.
  unclaimedData.wareHouseDatas = [
    { wareId: '1', isVip: false, unlocked: true, itemData: null },
    { wareId: '2', isVip: false, unlocked: false, itemData: null },
  ];
  const drop = (place: string) =>
    harness.finger.drag(view.toScreen(cell(board, place).center), 'ware_house_entry');
  drop('3,3');
  expect(wareHouse.slots[0]?.itemData?.id).toBe('wood3');
  // The full warehouse refuses wood1, which goes back to its cell. The sale afterwards shows that
  // the refused item can still be chosen and used.
  drop('5,5');
  expect(itemsOn(board)).toEqual({ '1,1': 'tree3', '5,5': 'wood1' });
  view.selectBoardGrid(cell(board, '5,5'));
  harness.finger.tap('operate_btns/sale');
  expect(itemsOn(board)).toEqual({ '1,1': 'tree3' });
});

test('the warehouse shows that a stored box has opened, without a touch', () => {
  const box = ItemFactory.createItem('box1') as BoxProduceItem;
  // The opening starts before the box is serialized, so the stored data contains an opening that
  // is already under way.
  box.unlock();
  PlayerManager.instance.userData.unclaimedData.wareHouseDatas = [
    { wareId: '1', isVip: false, unlocked: true, itemData: box.serialization() },
  ];
  harness.screen.wait(2);
  expect(isShown('ware_badge')).toBe(false);
  // Only the clock moves, by enough for the box to finish. The badge has to appear through the
  // running screen alone, as nothing is tapped or chosen.
  TickManager.syncTimestamp(TickManager.timestamp + 60);
  harness.screen.wait(2);
  expect(isShown('ware_badge')).toBe(true);
});
