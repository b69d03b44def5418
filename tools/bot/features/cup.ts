import { BoardController } from '../../../src/board/model/board-controller';
import { BoardType } from '../../../src/board/model/game-board-define';
import { ItemHelper } from '../../../src/board/model/item-helper';
import { ToolItem } from '../../../src/board/model/item-kinds';
import { SummerItemModel, ToolItemRuleModel } from '../../../src/config/models';
import { ClientButtonType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import {
  type Achievement,
  CupAchieveTaskController,
} from '../../../src/events/cup/cup-achieve-task-controller';
import { CupController } from '../../../src/events/cup/cup-controller';
import type { CupData } from '../../../src/events/cup/cup-data';
import { CupRoomViewController, cupRoom } from '../../../src/events/cup/cup-pages';
import { CupLimitTask } from '../../../src/events/cup/cup-tasks';
import { CupIntroViewController, GetCupViewController } from '../../../src/events/cup/cup-windows';
import { userCups } from '../../../src/events/cup/user-cup-data-model';
import { ResourceType } from '../../../src/player/resource-type';
import { rewardsOfProps } from '../../../src/player/reward-tables';
import {
  BoardSnapshot,
  balanceOf,
  bubbleIdsOn,
  chainOf,
  countItems,
  FEW_EMPTY_CELLS,
} from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { forcedStep } from '../follow-guide';
import { type Amounts, type Ledger, resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { passTactics } from '../passes';
import { amountsInBooks } from '../paying';
import { waitForEndOfBoardChange } from '../touch';
import { visibleNode, visibleNodes } from '../visible-nodes';
import { Visits } from '../visits';
import { boardTactics, dragMove } from './board';
import { deliverBest } from './orders';
import { feedCat } from './pet';
import { buildByTouch } from './rooms';
import { claimWaitingItem } from './unclaimed';

const named = declareMoves('cup', {
  all: [
    'enter a cup',
    'leave a cup',
    'restart a cup',
    'build in a cup',
    'claim an achievement',
    'use the juicer',
  ],
});

const STAR = resourceName(ResourceType.CupStar);
const BUILT = 'objects built in cups';
/** With less energy, it isn't worth going to a cup. */
const MIN_ENERGY = 20;
/** Seconds between two visits to a cup. */
const AWAY = 1800;

const cups = () => CupController.instance;
const achievementsOf = ({ cupId }: CupData) =>
  CupAchieveTaskController.instance.achievementsOf(cupId);

/**
 * Plays the challenge of each cup until it is won. In a cup, no move of the main board is possible.
 */
export const feature = defineBotFeature((bot) => {
  const play = boardTactics(bot);
  const pass = passTactics(bot, 'cup', (touch) => touch.tapEntrance(ClientButtonType.CUP_PASS));
  const visits = new Visits(bot, AWAY);
  let isTidying = false;
  /** Each cup's items and objects when the books were last updated. */
  const held = new WeakMap<CupData, Ledger>();

  function moveIn(cup: CupData): Move | undefined | false {
    const board = new BoardSnapshot(isTidying, cup.boardData);
    isTidying = board.isTidying;
    const onBoard = () =>
      deliverBest({ data: board.data, orders: ordersToServe(cup, board) }) ??
      play.collect(board) ??
      feedCat(board) ??
      claimWaitingItem(board) ??
      useJuicer(board) ??
      (play.merge(board) || play.sell(board) || play.produce(board) || play.leisure(board));
    return (
      restart(cup, board) ||
      (cup.isChallenging() && onBoard()) ||
      build() ||
      claimAchievement(cup) ||
      pass.atLeisure()
    );
  }

  return {
    *holdings() {
      yield [STAR, balanceOf(ResourceType.CupStar)];
      for (const cup of userCups().cups) {
        const inCup = holdingsIn(cup);
        held.set(cup, inCup);
        yield* inCup;
      }
    },
    tactics: {
      merge() {
        if (!visits.canVisitBoard || balanceOf(ResourceType.Power) < MIN_ENERGY) return null;
        const all = userCups().cups;
        const cup =
          all.find((one) => one.isChallenging()) ??
          all.find(({ cupId }) => cups().canOpenCupActivity(cupId));
        return cup && enter(cup);
      },
    },
    forcedMove() {
      const cup = cups().curCupData;
      if (!cup || forcedStep()) return undefined;
      // Without a screen, a restarted app shows the main board, so the player has to return to the
      // cup.
      if (BoardController.curBoardType === BoardType.MAIN) return enter(cup);
      return visits.nextMove(() => cup.canEnter && moveIn(cup)) ?? leave;
    },
    explainsFirst: true,
    explainChangesFromNow() {
      const before = userCups().cups.filter(({ existingBoard }) => existingBoard);
      const explanations = before.map((cup) => explainCup(cup, held.get(cup) ?? holdingsIn(cup)));
      return (open) => {
        for (const explain of explanations) explain(open);
      };
    },
    hasPopup: () => !!Entry.getController(GetCupViewController)?.isViewVisible || isRulePopped(),
    windows: {
      cup_list_view: (touch) => touch.tapNow(visibleNode('cup_list_view/panel/close_btn')),
    },
  };
});

/** Whether the cup's rules have opened without a tap. That only happens on the cup's board. */
const isRulePopped = (): boolean =>
  !!Entry.getController(CupIntroViewController)?.isViewVisible && BoardController.inBoard;

// ---- books ----

/**
 * Counts the cup's built objects and its items, minus those with which every player begins. So a
 * first visit changes nothing in the books.
 */
function holdingsIn({ existingBoard: board, box, allBuiltObjectIds }: CupData): Ledger {
  const held = countItems(board, box);
  for (const { item } of board?.kind.layout() ?? []) held.add(String(item), -1);
  return held.add(BUILT, allBuiltObjectIds.length);
}

/**
 * Returns a function that explains what changes in a cup without a move: bubbles burst, and
 * achievements pay their rewards. When the cup's run is over, the waiting rewards are paid and the
 * cup is emptied.
 */
function explainCup(before: CupData, inCup: Ledger): (open: Ledger) => void {
  const waiting = achievementsOf(before).filter(({ state }) => state === 'claimable');
  const bubbles = bubbleIdsOn(before.boardData);
  const stars = countStars(before);
  return (open) => {
    const cup = userCups().getCupData(before.cupId) as CupData;
    const now = achievementsOf(cup);
    for (const one of waiting) {
      const isPaid = now.find(({ row }) => row.id === one.row.id)?.state !== 'claimable';
      if (isPaid) open.explain(worthOf(one));
    }
    if (!cup.existingBoard) {
      open.addAll([...inCup].filter(([id]) => !ItemHelper.isMainBoardItem(id)));
      // Some bubbles may have burst into stars before the run ended.
      open.explain([[STAR, stars]]).explainGains([STAR], bubbles.length);
      return;
    }
    const left = bubbleIdsOn(cup.existingBoard);
    open.explain([
      [cup.config.bubbleBreakItemId, bubbles.filter((id) => !left.includes(id)).length],
    ]);
  };
}

/**
 * Counts the stars that the player hasn't used yet, in all items on the cup's board and in its box.
 */
function countStars({ existingBoard, box }: CupData): number {
  const lying =
    existingBoard?.gameBoard.freeItems.map(({ itemId }) => ({ itemId, count: 1 })) ?? [];
  return [...lying, ...box.datas].reduce((sum, { itemId, count }) => {
    const row = SummerItemModel.getModelById(itemId);
    return row?.useRestype === ResourceType.CupStar ? sum + row.useResnum * count : sum;
  }, 0);
}

const worthOf = ({ row }: Achievement): Amounts =>
  amountsInBooks(rewardsOfProps(String(row.taskBonus)));

// ---- moves ----

function changeBoard(cupId: string): void {
  const [from, to] = cupId ? [BoardType.MAIN, BoardType.CUP] : [BoardType.CUP, BoardType.MAIN];
  BoardController.exitBoard(from);
  cups().switchCupAndSettle(cupId);
  BoardController.enterBoard(to);
}

const enter = (cup: CupData): Move => ({
  name: named('enter a cup'),
  // The limited cup has its entrance above the main board, all others behind a tab of the room's
  // page.
  page: cup.isTimeLimited ? 'board' : 'home',
  byRules() {
    if (cup.state === 'new') cups().startCupActivity(cup.cupId);
    changeBoard(cup.cupId);
  },
  async byTouch(touch) {
    if (cup.isTimeLimited) {
      await touch.tap('change/cup');
    } else {
      await touch.tap('items/cup');
      await touch.tap(`card_${cup.cupId}/enter_btn`);
    }
    await waitForEndOfBoardChange(touch);
  },
});

const leave: Move = {
  name: named('leave a cup'),
  page: 'home',
  byRules: () => changeBoard(''),
  async byTouch(touch) {
    await touch.tap('items/cup');
    await waitForEndOfBoardChange(touch);
  },
};

function restart(cup: CupData, { orders }: BoardSnapshot): Move | undefined {
  const order = orders.find((one) => one instanceof CupLimitTask);
  if (!order || !cup.canRestart() || cups().doingLevelCupId) return undefined;
  const taken = [...holdingsIn(cup)].filter(([id]) => cup.resetChains.includes(chainOf(id)));
  return {
    name: named('restart a cup'),
    change: taken.map(([id, count]) => [id, -count]),
    byRules: () => cups().startCupActivity(cup.cupId),
    async byTouch(touch) {
      await touch.tap('restart_btn');
      await touch.tap('restart_tips_view/panel/again_btn');
      await touch.handleWindowsUntil(() => !visibleNode('restart_tips_view'));
      await touch.handleWindowsUntil(() => cup.isChallenging());
    },
  };
}

/**
 * Returns the orders that the bot may deliver now. The great order, which wins the cup, needs a
 * token that no other order uses. As soon as the token is on the board, the bot keeps everything
 * that the great order needs, and skips other orders that want the same items.
 */
function ordersToServe(cup: CupData, { orders, free }: BoardSnapshot): BoardSnapshot['orders'] {
  const great = orders.find((order) => order instanceof CupLimitTask);
  const wanted = great?.taskItems.map(({ goodId }) => goodId) ?? [];
  const hasToken = free.some(
    ({ item: { itemId } }) => wanted.includes(itemId) && cup.resetChains.includes(chainOf(itemId)),
  );
  if (!hasToken) return orders;
  return orders.filter(
    (order) => order === great || !order.taskItems.some(({ goodId }) => wanted.includes(goodId)),
  );
}

/**
 * Returns a move that turns a fruit into drinks, if an order lacks one of them and no order wants
 * fruit of this chain. The great order, which wins the cup, doesn't count for either.
 */
function useJuicer(board: BoardSnapshot): Move | undefined {
  const juicer = board.free.find(({ item }) => item instanceof ToolItem);
  if (!juicer || board.emptyCells < FEW_EMPTY_CELLS) return undefined;
  const others = board.orders.filter((order) => !(order instanceof CupLimitTask));
  const items = others.flatMap(({ taskItems }) => taskItems);
  const wanted = items.map(({ goodId }) => chainOf(goodId));
  const missing = items
    .filter(({ isComplete }) => !isComplete)
    .map(({ goodId }) => chainOf(goodId));
  for (const { dealItem, targetItems } of ToolItemRuleModel.modelsArray) {
    const grid = board.free.find(({ item }) => item.itemId === dealItem);
    const isOfUse = targetItems.some((id) => missing.includes(chainOf(id)));
    if (!grid || !isOfUse || wanted.includes(chainOf(dealItem))) continue;
    const change = [[dealItem, -1] as const, ...targetItems.map((id) => [id, 1] as const)];
    return { ...dragMove(grid, juicer), name: named('use the juicer'), change };
  }
  return undefined;
}

function build(): Move | undefined {
  const object = cupRoom.objects.find(({ id }) => cupRoom.canRoomObjectBuild(id));
  if (!object) return undefined;
  const gift = cupRoom.getNextBuildRewardItemId();
  return {
    name: named('build in a cup'),
    page: 'home',
    watchSeconds: 4,
    change: [
      [BUILT, 1],
      [STAR, -object.unlockMagicnum],
      [resourceName(ResourceType.Exp), object.xpreward],
      [gift ?? '', gift ? 1 : 0],
    ],
    byRules: () => cupRoom.unlockRoomObject(object.id),
    byTouch: (touch) => buildByTouch(touch, Entry.getController(CupRoomViewController), object.id),
  };
}

function claimAchievement(cup: CupData): Move | undefined {
  const { row } = achievementsOf(cup).find(({ state }) => state === 'claimable') ?? {};
  if (!row) return undefined;
  return {
    name: named('claim an achievement'),
    page: 'home',
    byRules: () => CupAchieveTaskController.instance.claim(cup.cupId, row),
    async byTouch(touch) {
      await touch.tapEntrance(ClientButtonType.CUP_TASK);
      await touch.tap(() => visibleNodes('claim_btn')[0]);
    },
  };
}
