/*
 * Plays the card album from gifts and merges to orders, boxes and the end of a season, and checks
 * counts, windows and their order. start() launches a run with the card event and turns the player
 * into a collector; the tests then change the models directly and use touch where the windows
 * matter. Purchases and links enter through the signals that the platform would send, while videos
 * and reward windows can be replaced in their slots. Several tests depend on the order in which
 * reward windows, celebrations and questions queue up, so their steps can't be swapped freely.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { itemIdOf } from '../../content/tables/chain';
import { cardBox } from '../../content/tables/main-chains';
import { linkOpened } from '../../src/activities/deep-links/ports';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemFactory } from '../../src/board/model/item-factory';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { ChangeListViewController } from '../../src/cards/album/album-windows';
import { CardBoxController } from '../../src/cards/boxes/card-box-controller';
import { CardGiveController } from '../../src/cards/giving/card-give-controller';
import { CardController } from '../../src/cards/model/card-controller';
import { type CardData, rewardOfCard } from '../../src/cards/model/card-data';
import { MAIN_BOX_ITEM } from '../../src/cards/model/card-define';
import { CardOrderController } from '../../src/cards/orders/card-order-controller';
import type { MainCardTask, MatchCardTask } from '../../src/cards/orders/card-tasks';
import type { MatchCardTaskHandler } from '../../src/cards/orders/match-card-task-handler';
import { CardTaskKeepViewController } from '../../src/cards/orders/order-windows';
import { VideoChestViewController } from '../../src/cards/video-chest/feature';
import { mergeCards } from '../../src/cards/wish/wish-merge';
import type { Feature } from '../../src/core/define-feature';
import { EventManager } from '../../src/core/event-manager';
import { i18nManager } from '../../src/core/i18n-manager';
import { PrefUtils } from '../../src/core/pref-utils';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { Label, Sprite, stage, ToggleGroup, timers } from '../../src/engine';
import { adWindows } from '../../src/platform/ads/ports';
import { unfinishedOrdersListed } from '../../src/platform/pay/ports';
import { FunctionsUtils } from '../../src/player/functions-utils';
import { PlayerManager } from '../../src/player/player-manager';
import { rewardViews } from '../../src/player/ports';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import type { TaskReward } from '../../src/tasks/base-task';
import { rewardKinds } from '../../src/tasks/reward-kinds';
import { TaskEvent, TaskState, TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { fileFaults } from '../support/file-faults';
import { createPlayerPastGuides } from '../support/guided-player';
import { onlyPopups } from '../support/quiet-player';
import { runUntilSettled } from '../support/run-until-settled';
import { GameRun } from './start-game';

const cards = () => CardController.instance;
/**
 * Read anew on each call, because the album belongs to another player after the friend's data have
 * been loaded.
 */
const firstCard = () => cards().getMainGroupDatas()[0]?.cardDatas[0] as CardData;

async function start(...added: readonly Feature[]): Promise<GameRun> {
  const run = await GameRun.start(...added);
  // Registered before the restart, so the run is also closed if the restart fails.
  onTestFinished(() => run.close());
  await run.restartWithEvents('cards');
  await run.runUntilShown('tab_bar');
  becomeCollector();
  return run;
}

function becomeCollector(): void {
  // Prepares what firstCard() and the season's tests rely on: the level, the season's data and an
  // unlocked first group. A test that loads another player has to call this again.
  PlayerManager.instance.userData.playerData.level = 18;
  cards().setupCurMatchData();
  cards().getMainGroupDatas()[0]?.setUnlock();
}

test.each([0, 3])(
  'a gift link delivers its card, even after %i lost replies, and says later that the player already has it',
  async (lost) => {
    const run = await start();
    // One copy is given away and one stays, which gives the count of 1 below.
    firstCard().addCount(2);
    const ask = vi.spyOn(FunctionsUtils, 'requestServerReward');
    let recordId: string | null = null;
    // The id arrives while runUntil drives the game; awaiting the gift here would leave nobody to
    // do so.
    void CardGiveController.instance.giveCards(firstCard()).then((id) => (recordId = id));
    await run.runUntil(() => recordId);
    expect(firstCard().count).toBe(1);
    // The request for a card of the main album names no season.
    expect(Object.keys(ask.mock.calls[0]?.[0] ?? {})).toEqual(['cardId', 'saveData']);

    const friend = await createPlayerPastGuides(run.server.address);
    // The friend's saved data replace the player's on the same device, so the next launch belongs
    // to the friend, who then opens the giver's link.
    for (const [key, value] of Object.entries(friend)) PrefUtils.setString(key, value);
    await run.open();
    becomeCollector();
    const openLink = () =>
      linkOpened.emit({ query: { recordId: `${recordId}`, activity: 'card' } }, 'Show');
    run.controller(ChangeListViewController).showView();
    await run.runUntilShown('empty_note');
    // Selects the second tab, where the received card has to appear while the window stays open.
    (run.find('tabs')?.getComponent(ToggleGroup) as ToggleGroup).selectedIndex = 1;
    run.server.faults.planFault({
      id: pbMsg.EnMid.MID_NC_RECEIVE_CARD,
      lost: 'reply',
      times: lost,
    });
    // The finger stays down while the same link arrives twice. The card's window must wait for the
    // release, and the card must be counted once.
    run.finger.press('tabs').moveBy(0, 40);
    openLink();
    openLink();
    await runUntilSettled(run, timers.sleep(1));
    // Makes sure that the drag has lasted through the whole second; otherwise the wait for the
    // release would prove nothing.
    expect(stage.touches.isTappingOrDragging).toBe(true);
    run.finger.release();
    await run.runUntilShown('get_card_view');
    await run.runUntilShown('change_cell/received');

    await run.open();
    const show = vi.spyOn(TipsManager.instance, 'show');
    openLink();
    await run.runUntil(() => show.mock.calls.length > 0);
    // The launch in between shows that the refusal doesn't depend on anything the game kept only
    // in memory.
    expect([show.mock.calls[0]?.[0], firstCard().count]).toEqual(['card_gift_had', 1]);
  },
);

test("a gift whose reply is late still counts as given today, and the given copy can't be merged meanwhile", async () => {
  const run = await start();
  const card = firstCard();
  const [, wish] = cards().getMainGroupDatas()[0]?.cardDatas ?? [];
  // Of four copies, one always stays in the album and one is tied up in the gift. Two remain, but
  // the merge below needs three.
  card.addCount(4);
  run.server.faults?.planFault({ id: pbMsg.EnMid.MID_NC_GIVE_CARD, lost: 'reply', times: 99 });
  // False only means that no reply came. The game keeps asking, which is why the test waits below
  // until no request is open.
  expect(await runUntilSettled(run, CardGiveController.instance.giveAwayByLink(card))).toBe(false);
  expect(mergeCards(wish, [card, card, card])).toBe('no_leftCard');
  run.server.faults?.cancelPlanned();
  await run.runUntil(() => !PlayerManager.requesting);
  const { shareNumber } = cards().userCardData;
  // Four copies less the gift make 3, and without the one that stays, 2 are spare.
  expect([shareNumber, card.count, card.spareCopies]).toEqual([1, 3, 2]);
});

test('a card order can only be replaced while there is another one', async () => {
  await start();
  const handler = TaskManager.instance.getTaskHandler(TaskType.MainCardTask)!;
  const group = (handler.getAllTasks() as MainCardTask[]).filter(({ groupId }) => groupId === 1);
  // No order of the group can be offered at first, so there is nothing to swap for; the mock for
  // `other` changes that further down.
  for (const order of group) vi.spyOn(order, 'canBeOffered').mockReturnValue(false);
  const [order, other] = group as [MainCardTask, MainCardTask];
  handler.resetTasks();
  // Only this order is in progress, so the list of current orders shows directly whether it was
  // replaced.
  handler.setTaskState(order, TaskState.DoTasking);
  const swaps = CardOrderController.instance;
  expect(await swaps.replaceOrderByVideo(order)).toBe(false);
  expect(handler.getDoingTasks()).toEqual([order]);
  vi.spyOn(other, 'canBeOffered').mockReturnValue(true);
  expect(swaps.canShowMainCardAd(order)).toBe(true);

  // The order ends while the video is playing. This happens to the kitchen's orders when the
  // kitchen closes.
  const playStandIn = async () => {
    handler.setTaskState(order, TaskState.CanNotAccept);
    return 'watched' as const;
  };
  // The video counts as watched, yet the swap must fail, because the order ended before the video
  // did.
  stubSlot(adWindows, { playStandInVideo: playStandIn });
  expect(await swaps.replaceOrderByVideo(order)).toBe(false);
});

test('when the board opens, the game asks about an order that expired in the meantime, and then about one that expired during that question', async () => {
  const run = await start(onlyPopups('MatchCardTaskCheckTimeoutTask'));
  const season = TaskManager.instance.getTaskHandler(
    TaskType.MatchCardTask,
  ) as MatchCardTaskHandler;
  // Named after the part each plays: `early` expires first, `late` during the question about it,
  // and the items for `ready` lie on the board.
  const [late, early, ready] = season.getAllTasks() as [
    MatchCardTask,
    MatchCardTask,
    MatchCardTask,
  ];
  const { gameBoard } = BoardController.boardDatas.get(BoardType.MAIN) as BoardData;
  for (const { goodId } of ready.taskItems) {
    const cell = gameBoard.boardGrids.find(({ isEmpty }) => isEmpty) as GameBoardGrid;
    cell.item = ItemFactory.createItem(goodId);
  }
  run.finger.tap('items/board');
  await run.runUntilShown('back_btn');
  for (const order of [ready, late, early]) {
    season.setTaskState(order, TaskState.DoTasking);
    season.setTaskLimitedTimeData(order, TickManager.timestamp + (order === late ? 600 : 6));
  }
  // The items and orders were placed directly in the data, so the board has to be told to compare
  // them again.
  EventManager.dispatch(TaskEvent.AddTaskItem, BoardType.MAIN);
  await run.runUntilShown('match_card_task_bottom');
  run.finger.tap('back_btn');
  await run.runUntilShown('tab_bar');
  // After ten seconds, the two limits of 6 seconds have passed. Still no question may appear,
  // since the player isn't at the board.
  run.screen.wait(10);
  expect(run.find('card_task_keep_view')).toBeNull();

  run.finger.tap('items/board');
  await run.runUntilShown('card_task_keep_view');
  // Another order expires while the question about the first one is open.
  season.setTaskLimitedTimeData(late);
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Diamond, 100);
  // The second tap must not pay again, which the balance below checks.
  run.tapTwice('card_task_keep_view/panel/keep_btn');
  await run.runUntil(() => !run.find('card_task_keep_view'));
  expect(balanceOf(ResourceType.Diamond)).toBe(100 - early.keepConsume);
  await run.runUntilShown('card_task_keep_view');
  run.finger.tap('card_task_keep_view/panel/cancel_btn');
  await run.runUntil(() => !run.find('card_task_keep_view'));
  run.screen.wait(5);
  // The window doesn't ask about the order `ready`, because the player has all its items and needs
  // no more time.
  expect(run.find('card_task_keep_view')).toBeNull();
  // The cancelled order `late` is gone, `early` was extended, and `ready` is kept although its
  // time is over.
  expect(season.getDoingTasks()).toEqual([ready, early]);
  // Without its items, `ready` is an expired order like the others, so now the window has to ask
  // about it.
  for (const cell of gameBoard.boardGrids) if (cell.item?.taskNeed) cell.item = null;
  TaskManager.instance.refreshTasks(BoardType.MAIN);
  await run.runUntilShown('card_task_keep_view');
});

test('two vouchers merge into a card box, and only the box gives a card', async () => {
  const run = await start();
  run.finger.tap('items/board');
  await run.runUntil(() => run.find('board_view') && !run.find('tab_bar'));
  run.screen.wait(0.5);
  const view = GameBoardView.findByType(BoardType.MAIN) as GameBoardView;
  const boardGrids = BoardController.boardDatas.get(BoardType.MAIN)?.gameBoard.boardGrids ?? [];
  const cells = boardGrids.filter(({ item }) => !item).slice(0, 2) as [
    GameBoardGrid,
    GameBoardGrid,
  ];
  for (const cell of cells) cell.item = ItemFactory.createItem(itemIdOf(cardBox, 1));
  // The items were put into the model directly, so the view has to catch up before a finger can
  // reach them.
  view.showChanges();
  const [from, to] = [view.toScreen(cells[0].center), view.toScreen(cells[1].center)];

  // Two taps on a voucher must not open anything: the card count is still 0 after the merge.
  run.finger.tap(from);
  run.finger.tap(from);
  run.finger.drag(from, to);
  await run.runUntil(() => cells[1].item?.itemId === MAIN_BOX_ITEM);
  expect([cells[0].item, cards().getMainCardNumber()]).toEqual([null, 0]);

  run.finger.tap(to);
  await run.runUntil(() => cards().getMainCardNumber() > 0);
  expect([cells[1].item, cards().getMainCardNumber()]).toEqual([null, 1]);
});

test("the status bar counts a card's stars only when they fly out of the box", async () => {
  const run = await start();
  const card = firstCard();
  const shownStars = () => run.controller(StatusBarViewController).shownAmount(ResourceType.Star);
  const before = shownStars();
  // The same card comes twice, each time with 10 stars per level, so the counter should rise in
  // two equal steps.
  for (let box = 0; box < 2; box++) CardBoxController.instance.takeCard(card.id);
  await run.runUntilShown('reward_view');
  expect(shownStars()).toBe(before);
  run.screen.wait(5);
  // Only the first box has let its stars fly by now; those of the second follow after the taps.
  expect(shownStars()).toBe(before + 10 * card.level);
  await run.tapThroughRewards();
  run.screen.wait(2);
  expect(shownStars()).toBe(before + 20 * card.level);
});

const openBox = ({ id }: CardData): void => CardBoxController.instance.takeCard(id);

function deliver(pointType: pbMsg.EnPayPointType, reward: pbMsg.RewardItem): void {
  const rewards = [reward];
  // Uses the way in which a purchase arrives that was paid but not yet handed over. The order id
  // comes from the type, so the two deliveries in one test are different orders.
  unfinishedOrdersListed.emit([
    pbMsg.PayOrder.create({ orderId: `${pointType}`, pointType, rewards }),
  ]);
}

const deliverCard = (card: CardData): void =>
  deliver(pbMsg.EnPayPointType.MARKET_CARD, rewardOfCard(card));

test.each([
  ['out of a box', openBox],
  ['that was bought', deliverCard],
])(
  'a group that is completed by a card %s is celebrated after all reward windows',
  async (_, complete) => {
    const run = await start();
    // The group's first card is held back and the others get a copy each, so that `last` completes
    // the group.
    const [last, ...others] = cards().curMatchData!.groupDatas[0]!.cardDatas as [CardData];
    for (const card of others as CardData[]) card.addCount();
    complete(last);
    await run.runUntilShown('reward_view');
    // This box and the purchase below add further reward windows to the queue before the
    // celebration may start.
    openBox(last);
    run.screen.wait(1);
    const type = pbMsg.EnRewardType.REWARD_TYPE_DIAMOND;
    deliver(pbMsg.EnPayPointType.POINT_GIFT, pbMsg.RewardItem.create({ type, amount: 10 }));
    // Clicks through whatever reward window is open, and ends as soon as the celebration appears.
    await run.runUntil(() => {
      if (run.find('reward_view/take/click_btn')) run.finger.tap('reward_view/take/click_btn');
      return run.find('card_collect_reward_view');
    });
    run.screen.wait(1);
    expect(run.find('reward_view')).toBeNull();
  },
);

test('a reward window leaves a celebration unchanged, and the next completed group is celebrated afterwards', async () => {
  const run = await start();
  const groups = cards().curMatchData!.groupDatas.slice(0, 2);
  // Fills each of the two groups except for its first card and returns that card, so one box
  // completes a group.
  const [first, second] = groups.map(({ cardDatas: [last, ...others] }) => {
    for (const card of others) card.addCount();
    return last;
  }) as [CardData, CardData];
  // Tells by the name on the screen which group is being celebrated: 0 or 1, or -1 if none of them
  // is shown.
  const celebrated = () => {
    const shown = run.find('card_collect_reward_view/scene/group_name')?.component(Label).string;
    return groups.findIndex(({ name }) => name === shown);
  };
  openBox(first);
  await run.tapThroughRewards();
  await run.runUntil(() => celebrated() === 0);
  openBox(second);
  await run.tapThroughRewards();
  run.screen.wait(2);
  // The second group is complete and its reward window is closed, but the first celebration still
  // has to show its own name.
  expect(celebrated()).toBe(0);
  run.finger.tap('card_collect_reward_view/scene/reward_btn');
  await run.tapThroughRewards();
  await run.runUntil(() => celebrated() === 1);
});

test("a card whose picture can't be loaded is shown as a gift with the card's name", async () => {
  const run = await start();
  onTestFinished(() => fileFaults.clear());
  fileFaults.set('card_singlecard', 'lost');
  CardBoxController.instance.takeCard(firstCard().id);
  await run.runUntilShown('reward_view');
  const tile = 'item_container/reward_item';
  // Some picture must still appear in the tile; as the card's own can't be loaded, the name has to
  // tell the player what it is.
  await run.runUntil(() => run.find(`${tile}/icon`)?.component(Sprite).frame);
  const name = run.find(`${tile}/name`)?.component(Label).string;
  expect(name).toBe(i18nManager.getLabel(firstCard().name));
});

test('a player who taps again and again buys only one daily box, even if the reward window is late', async () => {
  const run = await start();
  // The reward window never opens, so nothing covers the button and each of the four taps can
  // reach it.
  stubSlot(rewardViews, { open: () => {} });
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Diamond, 100);
  run.controller(VideoChestViewController).showView(undefined);
  await run.runUntilShown('video_chest_view');
  for (let tap = 0; tap < 4; tap++) {
    run.finger.tap('video_chest_view/panel/buy_btn');
    run.screen.wait(0.2);
  }
  expect(cards().userCardData.videoChestByDiamondNumber).toBe(1);
});

test('near the end of a season, an order can only be extended until then, shows only valid rewards, and the video chest changes to its next box', async () => {
  const run = await start();
  const season = TaskManager.instance.getTaskHandler(
    TaskType.MatchCardTask,
  ) as MatchCardTaskHandler;
  const [order] = season.getAllTasks() as [MatchCardTask];
  season.setTaskState(order, TaskState.DoTasking);
  TickManager.syncLocalTime(cards().curMatchEndTime - 900);
  run.controller(CardTaskKeepViewController).showView(order);
  await run.runUntilShown('card_task_keep_view');
  const question = () => run.find('card_task_keep_view/panel/message')?.component(Label).string;
  // 900 seconds before the season's end, the question offers 15 more minutes.
  expect(question()).toContain('请他再等15分钟吗');
  TickManager.syncLocalTime(cards().curMatchEndTime - 100);
  // The 100 seconds that are left are rounded up to 2 minutes, and the open window has to change
  // its text by itself.
  await run.runUntil(() => question()?.includes('请他再等2分钟吗'));

  const rewards = () => run.find('card_task_keep_view/panel/rewards/stack')?.children ?? [];
  // Hidden tiles stay among the children, so only the active ones are counted.
  const shown = () => rewards().filter(({ active }) => active).length;
  const before = shown();
  const [{ type }] = TaskManager.instance.payableRewardsOf(order, order.boardType) as [TaskReward];
  // Makes this one kind of reward invalid and keeps the rest of its behaviour. Exactly one tile
  // must then vanish from the open window.
  stubSlot(rewardKinds, { [type]: { ...rewardKinds[type], isValid: () => false } });
  await run.runUntil(() => shown() === before - 1);

  run.controller(VideoChestViewController).showView(undefined);
  await run.runUntilShown('video_chest_view');
  const picture = () => run.find('video_chest_view/panel/stage/box')?.component(Sprite).frame;
  const ofSeason = picture();
  // Five seconds after the season's end, the open chest must change its picture, and the question
  // about the season's order must close without a tap.
  TickManager.syncLocalTime(cards().curMatchEndTime + 5);
  await run.runUntil(() => picture() !== ofSeason);
  await run.runUntil(() => !run.find('card_task_keep_view'));
});
