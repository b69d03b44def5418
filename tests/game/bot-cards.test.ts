/*
 * Runs the card seasons through a simulated game session and checks what the player holds
 * afterwards. Some tests let the bot play until a condition or a time limit is reached, and others
 * call the card, order and market controllers directly. Time moves by play or by closing the game
 * for hours or days, which is how a season, an order or the market's selling period is reached.
 * Where a test puts items or cards straight into the player's data and the bot's books are in use,
 * it synchronizes first and then opens the books again, so that the gift counts as owned.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { schedules } from '../../content/calendar';
import { Calendar } from '../../server/calendar';
import { ActivityManager } from '../../src/activities/activity-manager';
import { AppRouter } from '../../src/activities/deep-links/app-router';
import { linkOpened } from '../../src/activities/deep-links/ports';
import { type StandInRun, setTestActivities } from '../../src/activities/set-test-activities';
import { BoardType } from '../../src/board/model/game-board-define';
import { MarketController } from '../../src/cards/market/market-controller';
import { CardController } from '../../src/cards/model/card-controller';
import { rewardOfCard } from '../../src/cards/model/card-data';
import { CardState, MAIN_BOX_ITEM, SEASON_BOX_ITEM } from '../../src/cards/model/card-define';
import { parseCardGroupRowData } from '../../src/cards/model/group-text';
import { cardMarket } from '../../src/cards/model/ports';
import { UserCardDataModel } from '../../src/cards/model/user-card-data-model';
import { CardOrderController } from '../../src/cards/orders/card-order-controller';
import { videoChest } from '../../src/cards/video-chest/video-chest';
import { stubSlot } from '../../src/core/stub-port';
import { unfinishedOrdersListed } from '../../src/platform/pay/ports';
import { PlatformManager } from '../../src/platform/platform-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { GetType, ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { balanceOf } from '../../tools/bot/board-snapshot';
import type { Move } from '../../tools/bot/feature';
import { temperaments } from '../../tools/bot/temperaments';
import { startSessionWithEvents } from '../support/event-runs';

const cards = () => CardController.instance;

test('the bot collects cards through two seasons despite simulated failures, and the first season starts empty when it runs again', async () => {
  const session = await startSessionWithEvents({ seed: 3, faults: true, events: ['cards'] }, 18);
  // Plays one season from zero cards until it has been settled, and returns its id. The caller can
  // therefore start the next season by calling this again.
  async function collect(): Promise<string> {
    expect(cards().getMatchCardNumber()).toBe(0);
    const { unclaimedData } = PlayerManager.instance.userData;
    for (const box of [MAIN_BOX_ITEM, ...Array(4).fill(SEASON_BOX_ITEM)]) {
      unclaimedData.addItem(box, GetType.None);
    }
    PlayerManager.forceSync();
    session.books.open();
    // Enough time for a cup, which the bot may play first.
    const end = session.secondsPlayed + 3000;
    // The time limit only ends the wait. The check after it tells whether the cards or the clock
    // stopped the play.
    await session.playUntil(() => cards().getMatchCardNumber() >= 4 || session.secondsPlayed > end);
    expect(cards().getMatchCardNumber()).toBeGreaterThanOrEqual(4);
    const { curMatchId, cardActivity } = cards();
    // Stays away until a minute after the season has closed. The game must then still name that
    // season as waiting for settlement, and the bot has to settle it by playing on.
    await session.closeAndReopenAfter((cardActivity?.intervalToOffline() ?? 0) + 60);
    expect(cards().getNeedSettleMatchData()?.matchId).toBe(curMatchId);
    await session.playUntil(() => !cards().getNeedSettleMatchData());
    return curMatchId;
  }

  // The two calls run one after the other, so the second season is entered only after the first
  // one has been settled.
  const [first, second] = [await collect(), await collect()];
  expect(second).not.toBe(first);
  // All other seasons run before the first one returns.
  for (const _ of [schedules.cards.param ?? []].flat().slice(2)) {
    await session.closeAndReopenAfter((cards().cardActivity?.intervalToOffline() ?? 0) + 60);
  }
  // The first season is back under its old id but without its cards, while the cards of the main
  // collection have outlived every season.
  expect([cards().curMatchId, cards().getMatchCardNumber()]).toEqual([first, 0]);
  expect(cards().getMainCardNumber()).toBeGreaterThan(0);
  await session.checkMoveToNewPhone();
}, 120_000);

test("a season continues while the server doesn't list it, and is settled before it starts again", async () => {
  await startSessionWithEvents({ seed: 1, events: [], keepsBooks: false }, 18);
  // The controller takes up a changed list only through setupCurMatchData, so the two calls belong
  // together.
  const list = (run: StandInRun) => {
    setTestActivities(run);
    cards().setupCurMatchData();
  };
  // The season stays the same and only the activity id tells its runs apart: the same id continues
  // a run, and another id starts a new one. A negative closesIn puts the end in the past.
  const season = (activityId: number, closesIn = 3600) =>
    list({ type: cards().activityType, activityParam: 's0001', activityId, closesIn });
  // These objects are kept for the whole test. The later checks on them work because a new run
  // resets the same objects instead of replacing them.
  const [first, second] = cards().getMatchData('s0001')?.groupDatas ?? [];
  const diamonds = () => balanceOf(ResourceType.Diamond);

  season(7);
  for (const { id } of first?.cardDatas ?? []) cards().addCard(id);
  const spare = second?.cardDatas[0];
  spare?.addCount(3);
  expect(first && cards().claimGroupReward(first)).not.toEqual([]);
  // Read after the group's reward has been claimed, so that the reward can't be mistaken for a
  // payment from settling the season.
  const before = diamonds();
  // Now only another event is listed. That alone must not end the season: nothing waits for
  // settlement, and an explicit attempt to settle it pays nothing.
  list({ type: pbMsg.EnActivityType.ACTIVITY_TYPE_CANDY });
  expect(cards().getNeedSettleMatchData()).toBeUndefined();
  expect(cards().settleSeason('s0001')).toEqual([]);
  season(7);
  expect([first?.isRewarded(), cards().getMatchCardNumber(), diamonds()]).toEqual([
    true,
    12,
    before,
  ]);
  const energy = () => balanceOf(ResourceType.Power);
  // Has to be worked out before run 8 starts, because settling run 7 pays out this energy and
  // clears the season's data.
  const due = energy() + (cards().curMatchData?.unclaimedEnergy() ?? 0);
  season(8);
  expect([first?.isRewarded(), cards().getMatchCardNumber()]).toEqual([false, 0]);
  // Settling sells the three copies added above, at the card's sale price. The completed group,
  // with one copy of each card, adds no diamonds.
  expect([diamonds() - before, energy()]).toEqual([3 * (spare?.salePrice ?? 0), due]);
  // Listing the same run again must not pay a second time.
  season(8);
  expect(diamonds() - before).toBe(3 * (spare?.salePrice ?? 0));
  // A server that was restored from a backup no longer knows that this run was closed.
  season(8, -60);
  cards().settleSeason('s0001');
  season(8);
  expect(cards().curMatchData?.isSettled).toBe(false);
});

test("a season whose cards this game doesn't have is not open, and its boxes are not sold", async () => {
  await startSessionWithEvents({ seed: 1, events: [], keepsBooks: false }, 18);
  const type = cards().activityType;
  // The activity type is the same in both calls, so only the season's id decides the result. The
  // box falls back to the one for the main collection if the season is unknown.
  const look = (activityParam: string) => {
    setTestActivities({ type, activityParam });
    const hasPass = ActivityManager.instance.isActivityOpen(type);
    return [cards().cardActivityValid, hasPass, videoChest.boxItemId];
  };
  expect(look('s0002')).toEqual([true, true, SEASON_BOX_ITEM]);
  expect(look('s9999')).toEqual([false, false, MAIN_BOX_ITEM]);
});

test("if a restored server returns to an earlier run of the season, the player keeps the season's cards", async () => {
  const session = await startSessionWithEvents({ seed: 1, events: ['cards'] }, 18);
  const { operator, accounts } = session;
  // Taken during the first run and before the player gets a card. A card that is still there after
  // the restore must therefore have come from the phone.
  const backup = operator.backUp(accounts);
  const run = cards().curMatchData?.activityId;
  // The season is first taken off the calendar and then comes back, which gives it a new activity
  // id, as the check below confirms.
  for (const calendar of [() => Calendar.empty, undefined]) {
    await operator.restartWithCalendar(calendar);
    await session.closeAndReopenAfter(60);
  }
  const season = cards().curMatchData;
  expect([season?.matchId, season?.activityId === run]).toEqual(['s0001', false]);
  cards().addCard(season?.groupDatas[0]?.cardDatas[0]?.id ?? '');
  PlayerManager.forceSync();
  session.books.open();

  await session.driver.kill();
  await operator.restore(backup, accounts);
  await session.playUntil(() => true);
  expect([cards().curMatchData?.activityId, cards().getMatchCardNumber()]).toEqual([run, 1]);
});

test("a group of cards can be read from its saved text and saved again, and a late reply's changes are added to it", async () => {
  await startSessionWithEvents({ seed: 1, events: [] });
  const { LOCKED, UNLOCK, REWARD } = CardState;
  const [group] = cards().getMainGroupDatas();
  if (!group) throw new Error('The tables have no card group.');
  // Each row holds the saved text, the group's state after reading it, the text written back (null
  // if unchanged) and the number of copies that can be sold. Before the bar is one digit per card,
  // and after it are the counts. Counts of 1,3,1 in a rewarded group leave 2 copies to sell, but
  // 2,0,1 in an unfinished group leave 3.
  const texts = [
    ['', LOCKED, '', 0],
    ['000000000|0,0,0,0,0,0,0,0,0', UNLOCK, null, 0],
    ['777777777|1,3,1,1,1,1,1,1,1', REWARD, null, 2],
    // More cards were added to the tables after these texts had been saved.
    ['777|1,3,1', REWARD, '777555555|1,3,1,0,0,0,0,0,0', 2],
    ['102|2,0,1', UNLOCK, '102000000|2,0,1,0,0,0,0,0,0', 3],
  ] as const;
  for (const [text, state, written, spare] of texts) {
    group.deserialization(parseCardGroupRowData(text));
    // Dividing by the first card's price turns the sum into a number of copies, which works as
    // long as the cards in the group cost the same.
    const diamonds = group.countRedundantCardSalePrice() / (group.cardDatas[0]?.salePrice ?? 0);
    expect([group.state, group.serialization().data, diamonds]).toEqual([
      state,
      written ?? text,
      spare,
    ]);
  }

  const record = cards().userCardData;
  // The common starting point of both sides, so it must be saved before either changes. The group
  // still holds the last row, with counts 2,0,1. The server takes one copy of the first card while
  // the player draws the second card, and both changes together give 1,1,1.
  const sent = record.serialization();
  const theirs = new UserCardDataModel().deserialization(sent);
  const [given, drawn] = group.cardDatas;
  theirs.cardDataMap.get(given?.id ?? '')?.reduceCount();
  theirs.shareNumber++;
  drawn?.addCount();
  record.repeatServerChanges(sent, theirs.serialization());
  expect(group.serialization().data).toBe('112000000|1,1,1,0,0,0,0,0,0');
  expect(record.shareNumber).toBe(1);
});

test('an order for a season card appears after four deliveries, can be extended once each time it expires, and ends with its season', async () => {
  const session = await startSessionWithEvents(
    { seed: 2, events: ['cards'], keepsBooks: false },
    18,
  );
  const tasks = () => TaskManager.instance;
  const open = () =>
    tasks()
      .getAllDoingTasks(BoardType.MAIN)
      .filter(({ taskType }) => taskType === TaskType.MatchCardTask);
  const end = session.secondsPlayed + 3000;
  await session.playUntil(() => open().length > 0 || session.secondsPlayed > end);
  expect([open().length, tasks().deliveriesSinceAppStart(BoardType.MAIN) >= 4]).toEqual([1, true]);
  // The order must be one of the first in the strip, because it is open for a limited time.
  expect(tasks().getSortAllDoingTasks(BoardType.MAIN).slice(0, 3)).toContain(open()[0]);

  await session.closeAndReopenAfter(5 * 3600);
  const orders = CardOrderController.instance;
  const [late] = orders.undecidedOverdueOrders;
  if (!late) throw new Error('No order has expired.');
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Diamond, 25);
  // The elements are evaluated in order, so the balance is read after both attempts. The first one
  // costs 2 of the 25 diamonds, and the second is refused without a charge.
  expect([
    orders.payToKeepOrder(late),
    orders.payToKeepOrder(late),
    balanceOf(ResourceType.Diamond),
  ]).toEqual([true, false, 23]);

  // Paying for more time doesn't carry the order past the end of its season.
  await session.closeAndReopenAfter((cards().cardActivity?.intervalToOffline() ?? 0) + 60);
  expect(open()).toEqual([]);
}, 60_000);

test('despite simulated failures, the bot gives, swaps, buys and claims cards, and owns exactly what it should', async () => {
  const temperament = { ...temperaments.paying, watchesVideos: true, whims: 0.95 };
  // The moves that the bot must make at least once. Each is struck off when the bot reports it, so
  // whatever remains at the end names what it never did.
  const awaited = new Set([
    ...['give a card', 'swap a card order', 'watch for a card box', 'buy a card box'],
    ...['buy missing cards', 'claim from the cards pass'],
  ]);
  const onMove = ({ name }: Move) => awaited.delete(name);
  const options = { seed: 4, faults: true, events: ['cards'], temperament, onMove } as const;
  const session = await startSessionWithEvents(options, 18);
  await session.closeAndReopenAfter(25 * 86_400);
  // Leaves the first card of the group missing, so that there is something to buy, and gives three
  // copies of the others, so that there are some to give away and swap.
  for (const card of cards().curMatchData?.groupDatas[0]?.cardDatas.slice(1) ?? [])
    card.addCount(3);
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Diamond, 2000);
  PlayerManager.forceSync();
  session.books.open();
  const end = session.secondsPlayed + 3000;
  await session.playUntil(() => awaited.size === 0 || session.secondsPlayed > end);
  expect([...awaited]).toEqual([]);
  await session.checkMoveToNewPhone();
}, 120_000);

test('the market sells missing cards only in the last days of a season', async () => {
  const session = await startSessionWithEvents(
    { seed: 2, events: ['cards'], keepsBooks: false },
    18,
  );
  const market = () => MarketController.instance;
  expect(await market().buy(market().buyableCards().slice(0, 2))).toBe(false);

  await session.closeAndReopenAfter(25 * 86_400);
  const wanted = market().buyableCards().slice(0, 2);
  let isPaid: boolean | undefined;
  // The purchase completes while the session plays on. If it takes more than 60 seconds of play,
  // isPaid is still undefined and the check fails.
  void market()
    .buy(wanted)
    .then((paid) => (isPaid = paid));
  const end = session.secondsPlayed + 60;
  await session.playUntil(() => session.secondsPlayed > end);
  expect([isPaid, ...wanted.map(({ count }) => count)]).toEqual([true, 1, 1]);

  // The payment channel reports an earlier order for two cards: one that the player has just
  // bought, and another one.
  const before = balanceOf(ResourceType.Diamond);
  const [another] = market().buyableCards();
  const rewards = [wanted[0]!, another!].map(rewardOfCard);
  const { MARKET_CARD: pointType } = pbMsg.EnPayPointType;
  const late = pbMsg.PayOrder.create({ orderId: 'late', pointType, amount: 1000, rewards });
  unfinishedOrdersListed.emit([late]);
  // The card that the player already owns stays at one copy and is made good with 50 diamonds,
  // while the missing one is delivered.
  expect([wanted[0]?.count, another?.count]).toEqual([1, 1]);
  expect(balanceOf(ResourceType.Diamond) - before).toBe(50);
}, 60_000);

test('the market opens once if a group lacks only one card, and not again for each further copy', async () => {
  await startSessionWithEvents({ seed: 2, events: ['cards'], keepsBooks: false }, 18);
  const show = vi.fn();
  stubSlot(cardMarket, { isOpen: () => true, show });
  const found = cards().curMatchData?.groupDatas[0]?.cardDatas.slice(1) ?? [];
  // The first round leaves just one card missing, which opens the market. The second round adds
  // only further copies, with the same card still missing.
  for (const { id } of [...found, ...found]) {
    cards().addCard(id);
    cards().checkGroupCardAllGet(id);
  }
  expect(show).toHaveBeenCalledOnce();
});

test("if a friend's link opens the game in the next season, the game switches to that season before it handles the gift", async () => {
  const session = await startSessionWithEvents(
    { seed: 2, events: ['cards'], keepsBooks: false },
    18,
  );
  // Must be in place before warmUp, which registers the router's handler with the platform. The
  // test later takes that handler from the recorded call and runs it itself.
  const onShow = vi.spyOn(PlatformManager.instance.platform, 'onShow');
  onTestFinished(() => onShow.mockRestore());
  AppRouter.instance.warmUp();
  const state = () => [cards().curMatchId, cards().userCardData.receiveNumber];
  cards().userCardData.receiveNumber = 10;
  const before = state();
  const found: unknown[] = [];
  // Records the season at the moment the link is announced. A late switch would show up here as
  // the old season's id and its receive count of 10.
  session.scope.add(linkOpened, () => found.push(...state()));

  session.driver.hide();
  session.world.skipTime(30 * 86_400);
  // When the app returns to the foreground, the host reports the opened link before the engine
  // continues.
  onShow.mock.calls[0]?.[0]({ query: {} });
  session.driver.show();
  const end = session.secondsPlayed + 120;
  await session.playUntil(() => found.length > 0 || session.secondsPlayed > end);
  expect([before, found]).toEqual([
    ['s0001', 10],
    ['s0002', 0],
  ]);
}, 60_000);
