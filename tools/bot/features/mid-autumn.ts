import type { BoardData } from '../../../src/board/model/board-data';
import { dropItem } from '../../../src/board/model/drag-items';
import { ItemHelper } from '../../../src/board/model/item-helper';
import { ResourceItem } from '../../../src/board/model/item-kinds';
import { ClientActivityType } from '../../../src/core/button-types';
import { getItemScore } from '../../../src/events/mid-autumn/earning';
import { MidAutumnController } from '../../../src/events/mid-autumn/mid-autumn-controller';
import {
  completionReward,
  MOONS_PER_STAR,
  moonLine,
  topItemId,
} from '../../../src/events/mid-autumn/moon-line';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { ResourceType } from '../../../src/player/resource-type';
import { BestScores } from '../best-scores';
import { BoardSnapshot, countItems, NOWHERE } from '../board-snapshot';
import { packTactic } from '../event-packs';
import { defineBotFeature, type Explanation, type Move } from '../feature';
import { Ledger, resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { passTactics } from '../passes';
import { amountsInBooks } from '../paying';
import type { Touch } from '../touch';
import { visibleNode } from '../visible-nodes';
import { changeWhenUsed, useItem } from './board';

const named = declareMoves('mid-autumn', {
  all: ['hand in a moon cake', 'collect a prize of the mini board', 'merge moons'],
});

const { MID_AUTUMN_PASS, MID_AUTUMN_GIFT } = ClientActivityType;
/** The books convert all moons to moons of level 1, because merging doesn't change that number. */
const MOONS = 'moons';
const POINTS = 'moons in the pass';
/** Number of moons with which each run begins. */
const FREE_MOONS = 3;
/** If this many moons are waiting, the player visits the mini board. */
const WORTH_A_VISIT = 3;
const WINDOW = 'mid_autumn_activity_view';

const event = () => MidAutumnController.instance;
const data = () => event().userMiniBoardData;

/**
 * The mid-autumn event. Merges on the main board bring moons. Now and then, the bot goes to the
 * mini board to merge these.
 */
export const feature = defineBotFeature((bot) => {
  const pass = passTactics(bot, 'midAutumn', (touch) => touch.tapEntrance(MID_AUTUMN_PASS));
  const isOpen = () => event().isActivityOpen;
  const mostPoints = new BestScores();
  const pack = packTactic(bot, 'midAutumn', MID_AUTUMN_GIFT, isOpen);
  return {
    *holdings() {
      const { activityId } = event();
      if (!activityId) return;
      yield* convertToMoons(heldItems()).add(MOONS, -FREE_MOONS);
      yield [POINTS, pointsIn(activityId)];
    },
    tactics: {
      collect() {
        const { board } = data();
        const move = board && isOpen() && (handIn(board) ?? collect(board) ?? mergeMoons(board));
        return move || (pass.whileBuying() ?? pack());
      },
      leisure: pass.atLeisure,
    },
    explainsFirst: true,
    explainChangesFromNow: () => explainMoonsAndPoints(mostPoints),
    windows: {
      new_level: (touch) => touch.tapNow(visibleNode('new_level/continue')),
      // Only closes the window. Its other button leads to the board, in the middle of another move.
      mid_autumn_activity_open_view: (touch) =>
        touch.tapNow(visibleNode('mid_autumn_activity_open_view/panel/close_btn')),
    },
  };
});

// ---- books ----

const heldItems = (): Ledger => countItems(data().board, data().unclaimedData);

/** Replaces the event's items in the ledger by the number of moons that they are worth. */
function convertToMoons(ledger: Ledger): Ledger {
  for (const { id, lv } of moonLine()) {
    const count = ledger.amount(id);
    ledger.add(id, -count).add(MOONS, count * 2 ** (lv - 1));
  }
  return ledger;
}

const pointsIn = (run: string): number => passOf('midAutumn').recordOf(run)?.exp ?? 0;

function explainMoonsAndPoints(mostPoints: BestScores): Explanation {
  const { activityId, nextItemId, nextMergeCount, getRewardCount, unclaimedData } = data();
  const points = getItemScore(unclaimedData.firstItemId ?? nextItemId);
  const held = heldItems();
  mostPoints.note(activityId, pointsIn(activityId));
  return (open, move) => {
    // If a restored server opens an earlier run again, the player also gets back the points in its
    // pass.
    if (!activityId) return void open.explainGains([POINTS], mostPoints.bestIn(event().activityId));
    // Converts the items to moons only here, because moves list their changes as items.
    convertToMoons(open);
    if (event().activityId !== activityId) explainEnd(open, Ledger.of(held), getRewardCount);
    else if (move && nextMergeCount <= 1 && open.amount(POINTS) > 0) {
      convertToMoons(open.add(nextItemId, -1).add(POINTS, -points));
    }
  };
}

/**
 * Explains the end of a run: finished moon cakes are handed in, and all other moons become stars.
 * Prizes on the mini board need no explanation, because the player keeps them.
 */
function explainEnd(open: Ledger, held: Ledger, taken: number): void {
  const cakes = held.amount(topItemId());
  for (let cake = 0; cake < cakes; cake++)
    open.explain(amountsInBooks(completionReward(taken + cake)));
  const all = convertToMoons(Ledger.of(held)).amount(MOONS);
  const loose = convertToMoons(held.add(topItemId(), -cakes)).amount(MOONS);
  open.add(MOONS, all - FREE_MOONS).delete(POINTS);
  open.explain([[resourceName(ResourceType.Star), Math.floor(loose / MOONS_PER_STAR)]]);
}

// ---- moves ----

/**
 * Returns the part of a move that is made by touch: the finger opens the event's window and does
 * `work` there. A guide or a full board can prevent that.
 */
const inWindow = (work: (touch: Touch) => unknown) => async (touch: Touch) => {
  await touch.tapLiveEvent('mid_atum_entrance');
  await touch.tap(`${WINDOW}/panel/line`);
  if (visibleNode(WINDOW)) await work(touch);
};

function handIn({ gameBoard }: BoardData): Move | undefined {
  if (!gameBoard.hasItemIdInBoard(topItemId())) return undefined;
  return {
    name: named('hand in a moon cake'),
    change: [[topItemId(), -1], ...amountsInBooks(completionReward(data().getRewardCount))],
    byRules: () => event().getCompleteReward(),
    byTouch: inWindow((touch) => touch.tap('goto_reward')),
  };
}

function collect(board: BoardData): Move | undefined {
  const grid = new BoardSnapshot(false, board).free.find(
    ({ item }) => item instanceof ResourceItem,
  );
  if (!grid) return undefined;
  return {
    name: named('collect a prize of the mini board'),
    change: changeWhenUsed(grid.item),
    byRules: useItem(grid).byRules,
    byTouch: inWindow((touch) => touch.useItem(grid)),
  };
}

/** Puts the waiting moons on the mini board, and merges all that it can. */
function mergeMoons(board: BoardData): Move | undefined {
  const { count } = data().unclaimedData;
  const pair = () =>
    new BoardSnapshot(false, board).pairs.find(({ grid }) =>
      ItemHelper.isMidAutumnItem(grid.item.itemId),
    );
  if (count < WORTH_A_VISIT && !pair()) return undefined;
  const canAdd = () =>
    data().unclaimedData.count > 0 &&
    board.gameBoard.validGridCount > 0 &&
    !board.gameBoard.hasItemIdInBoard(topItemId());
  const prizes = moonLine().flatMap((row) => ItemHelper.produceEntries(row).map(({ id }) => id));
  return {
    name: named('merge moons'),
    randomGains: { names: [...new Set(prizes)], least: 0, most: count + moonLine().length },
    byRules() {
      event().participatedActivity();
      for (let next = pair(); next || canAdd(); next = pair()) {
        if (next) dropItem(board, next.grid, next.to);
        else event().putWaitingItemOnBoard(NOWHERE);
      }
    },
    byTouch: inWindow(async (touch) => {
      for (
        let next = pair();
        (next || canAdd()) && visibleNode(WINDOW) && !touch.isDead;
        next = pair()
      ) {
        if (next) touch.drag(next.grid, next.to);
        else touch.tapNow(visibleNode(`${WINDOW}/panel/add`));
        touch.wait(0.3);
        await touch.handleWindowsUntil(() => !visibleNode('new_level'));
      }
    }),
  };
}
