/*
 * Checks the event's rules: earning and drawing moons, placing them, handing in cakes, settling a
 * run and offering the gift packs. Before each test, the rules are started and run 1 is opened,
 * which leaves one waiting moon and two items on the mini board; many expected counts build on
 * these. A test then fills cells, triggers a merge, a tap or a change of run, and compares
 * balances and waiting items. Calling `setTestActivities` again with another id, or with a close
 * in the past, ends run 1 and settles it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { itemIdOf } from '../../../content/tables/chain';
import { tree } from '../../../content/tables/main-chains';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { cell } from '../../../tests/support/small-tables';
import { useTunables } from '../../../tests/support/tunables';
import { setTestActivities } from '../../activities/set-test-activities';
import { BoardController } from '../../board/model/board-controller';
import type { BoardData } from '../../board/model/board-data';
import { BoardFuncHelper } from '../../board/model/board-func-helper';
import { dropItem } from '../../board/model/drag-items';
import { boardRulesFeature } from '../../board/model/feature';
import { BoardType } from '../../board/model/game-board-define';
import { ItemType } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { ItemHelper } from '../../board/model/item-helper';
import { itemBorn } from '../../board/model/use-items';
import { MergeItemModel } from '../../config/models';
import type { TunableName } from '../../config/tunable-ids';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { passFeature } from '../../passcard/model/feature';
import { passOf } from '../../passcard/model/pass-card-controller';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { ViewManager } from '../../ui';
import { drawNextItem } from './earning';
import { midAutumnFeature } from './feature';
import { MidAutumnController } from './mid-autumn-controller';
import { MidAtumPackageViewController } from './mid-autumn-windows';
import { completionReward, getMiniBoardRewards, moonLine } from './moon-line';

const type = pbMsg.EnActivityType.ACTIVITY_TYPE_MIDATUM;
/**
 * The draw can only return the first two. The others are placed on the board by the tests.
 */
const [NEW_MOON, CRESCENT, FULL_MOON, CAKE] = ['1740010', '1740011', '1740014', '1740015'];
const [STARS, SPARKS] = ['10216', '10221'];

const event = () => MidAutumnController.instance;
const data = () => event().userMiniBoardData;
/**
 * Reads the board at each call, because a new run can bring another one. A test that needs the old
 * board has to keep it in a constant.
 */
const mini = () => data().board as BoardData;
const main = () => BoardController.boardDatas.get(BoardType.MAIN) as BoardData;
const mainBox = () => PlayerManager.instance.userData.unclaimedData;
const balance = (kind: ResourceType) => PlayerManager.instance.userResData.getResourceByType(kind);

/** Returns an ordinary item of this level. Merges that make level 3 or more count for the event. */
const goods = (level: number): string =>
  ItemHelper.itemConfigsWithLineId(
    MergeItemModel.modelsArray.find(({ butterflynum }) => butterflynum > 0)?.ownchain ?? '',
  )[level - 1]?.id ?? '';

/**
 * Writes the item straight into the cell, replacing what was there. Returns the cell, so that it
 * can be the source or target of a drag.
 */
function lay(board: BoardData, place: string, itemId: string) {
  const grid = cell(board, place);
  grid.item = ItemFactory.createItem(itemId);
  return grid;
}

/**
 * Drops one of two equal items on the other. Two `goods(2)` make level 3, which counts for the
 * event; two `goods(1)` make level 2, which doesn't.
 */
const merge = (board: BoardData, itemId: string) =>
  dropItem(board, lay(board, '0,4', itemId), lay(board, '1,4', itemId));

beforeEach(() => {
  // The last test requires this controller, which `midAutumnFeature` lists only under `screens`,
  // so it is passed here directly.
  const packs = { managers: [ViewManager], controllers: [MidAtumPackageViewController] };
  startOfferRules([boardRulesFeature, passFeature, midAutumnFeature, packs], 16);
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  setTestActivities({ type, activityId: 1 });
});

// `left` is null where a moon is earned, because the next count is then random. The double bet
// brings the count from 1 to 0 without giving a moon; the first row shows that the next real merge
// gives it.
test.each<[string, () => unknown, number, [left: number | null, earned: number]]>([
  ['the first merge that counts', () => merge(main(), goods(2)), 0, [null, 1]],
  ['the last one that is needed', () => merge(main(), goods(2)), 1, [null, 1]],
  ['one before it', () => merge(main(), goods(2)), 2, [1, 0]],
  ['too small a merge, with nothing left to count', () => merge(main(), goods(1)), 0, [0, 0]],
  ['a merge on the mini board', () => merge(mini(), CRESCENT), 1, [1, 0]],
  ['a product', () => produce(false), 1, [1, 0]],
  ['a product of the double bet', () => produce(true), 1, [0, 0]],
])('merges until the next moon, after %s', (_, move, needed, [left, earned]) => {
  data().setNextMergeItem(NEW_MOON, needed);
  move();
  // One moon waits from the start of the run, hence the minus 1. Moons and points both rise by 1
  // in the rows that earn something.
  expect([data().unclaimedData.count - 1, passOf('midAutumn').passCardValue]).toEqual([
    earned,
    earned,
  ]);
  if (left === null) expect(data().nextMergeCount).toBeGreaterThan(0);
  else expect(data().nextMergeCount).toBe(left);
});

function produce(isDoubleBet: boolean): void {
  BoardFuncHelper.applyDoubleBet(isDoubleBet);
  // Without this check, the row for an ordinary product would also pass if the tree had produced
  // nothing.
  expect(itemBorn(main(), lay(main(), '0,0', itemIdOf(tree, 4))).bornItem).not.toBeNull();
}

// Each row leaves only one item with a weight above 0. The usual number of merges is 10, so a new
// moon takes 10 - 4 = 6 up to 6 + 8 = 14, and a crescent 2 × 10 - 2 = 18 up to 26.
test.each<[Partial<Record<TunableName, number>>, boolean, string, number, number]>([
  [{ crescentWeight: 0, laterNewMoonWeight: 0 }, false, NEW_MOON, 6, 14],
  [{ crescentWeight: 0, laterNewMoonWeight: 0 }, true, CRESCENT, 18, 26],
])(
  'with the weights %j (first cake handed in: %s), the next item is %s',
  (changes, hasCompleted, id, least, most) => {
    useTunables(changes);
    // A missing draw becomes an empty id with 0 merges, which fails both checks below. Each range
    // has only nine numbers, so 300 draws are all but certain to hit both ends.
    const draws = Array.from({ length: 300 }, () => drawNextItem(hasCompleted) ?? ['', 0]);
    const merges = draws.map(([, count]) => Number(count));
    expect(new Set(draws.map(([itemId]) => itemId))).toEqual(new Set([id]));
    expect([Math.min(...merges), Math.max(...merges)]).toEqual([least, most]);
  },
);

test('an item waits while the mini board is full, and every prize there can be collected by a tap', () => {
  for (const grid of mini().gameBoard.boardGrids) grid.item = ItemFactory.createItem(STARS);
  expect([
    event().putWaitingItemOnBoard({ x: 0, y: 0 })?.putGrid,
    data().unclaimedData.count,
  ]).toEqual([null, 1]);
  const prizes = moonLine().flatMap((row) => ItemHelper.produceEntries(row));
  const kinds = prizes.map(({ id }) => ItemHelper.itemConfigForId(id)?.isCreator);
  // Comparing sets also fails if there are no prizes at all, or if a prize has no config and gives
  // undefined.
  expect(new Set(kinds)).toEqual(new Set([ItemType.Resource]));
});

test('a moon cake is paid once, and the last reward of the table repeats', () => {
  // Far past the end of the table. The expected reward is the one for a count of 4.
  data().getRewardCount = 40;
  lay(mini(), '0,0', CAKE);
  const before = balance(ResourceType.Diamond);
  expect(event().getCompleteReward()?.rewards).toEqual(completionReward(4));
  expect(event().getCompleteReward()).toBeNull();
  // The two remaining items are those that a run starts with, so only the cake was taken.
  expect([balance(ResourceType.Diamond) - before, mini().gameBoard.freeItems.length]).toEqual([
    5, 2,
  ]);
});

test('the end of a run pays prizes, cakes and moons, and nothing can be collected from the board afterwards', () => {
  // Kept from before the change of run, to tap a cell of the old board later.
  const board = mini();
  const prize = lay(board, '0,0', SPARKS);
  lay(board, '0,1', CAKE);
  lay(board, '0,2', FULL_MOON);
  expect(getMiniBoardRewards(data()).completions).toBe(1);
  // Must be read before the next line, which ends run 1 and pays its rewards at once.
  const [energy, stars] = [balance(ResourceType.Power), balance(ResourceType.Star)];
  setTestActivities({ type, activityId: 2 });
  // Taps the cell that held the prize. `wrapUpRun` has emptied it, so the sums below contain only
  // what the settlement paid.
  itemBorn(board, prize);
  expect([balance(ResourceType.Power) - energy, balance(ResourceType.Star) - stars]).toEqual([
    15, 4,
  ]);
  expect(mainBox().unclaimedItemData.countOf(SPARKS)).toBe(1);
  const { giftActivityIdTwo } = PlayerManager.instance.userData.activityData.giftActivityData;
  expect([event().activityId, giftActivityIdTwo]).toEqual(['2', '2']);
  expect(mini().gameBoard.freeItems.length).toBe(2);
});

test('a moon from a reward waits for the mini board, and becomes stars between two runs', () => {
  mainBox().addItem(CRESCENT, GetType.None);
  expect([data().unclaimedData.countOf(CRESCENT), mainBox().unclaimedItemData.count]).toEqual([
    1, 0,
  ]);
  // The same run, but with its close in the past. This clears `activityId`, which decides where
  // the next moon goes.
  setTestActivities({ type, activityId: 1, closesIn: -60 });
  mainBox().addItem(CRESCENT, GetType.None);
  expect([data().unclaimedData.count, mainBox().unclaimedItemData.countOf(STARS)]).toEqual([0, 1]);
});

test('the packs pop up after every nine minutes of play, as often a day as the tables say', () => {
  // Mocked before the day changes, because the controller then stores the online time as
  // `playedBefore`. It has to be 0 for the minutes below to count from 0.
  const played = vi.spyOn(TickManager, 'onlineTime', 'get').mockReturnValue(0);
  useTunables({ moonPackOffersADay: 2 });
  passHours(24);
  const packs = Entry.require(MidAtumPackageViewController);
  const popups: number[] = [];
  for (let minute = 0; minute < 60; minute++) {
    played.mockReturnValue(minute * 60);
    // Minute 9 is 540 seconds, enough for the first offer, and minute 18 is 1080, enough for the
    // second. Then none is left, so minute 27 adds nothing.
    if (!packs.isPackPopupDue) continue;
    packs.countPopup();
    popups.push(minute);
  }
  expect(popups).toEqual([9, 18]);
});
