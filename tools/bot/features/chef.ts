import { BoardController } from '../../../src/board/model/board-controller';
import type { BoardData } from '../../../src/board/model/board-data';
import { CookConfig } from '../../../src/board/model/cook-config';
import { BoardType } from '../../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../../src/board/model/game-board-grid';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { ItemHelper } from '../../../src/board/model/item-helper';
import { ResourceItem } from '../../../src/board/model/item-kinds';
import { ProduceItem } from '../../../src/board/model/produce-item';
import { tunables } from '../../../src/config/tunables';
import { ClientActivityType } from '../../../src/core/button-types';
import { ChefController } from '../../../src/events/chef/chef-controller';
import { type Machine, machinesOn } from '../../../src/events/chef/machine';
import { chefHooks } from '../../../src/events/chef/ports';
import { passRecords } from '../../../src/passcard/model/pass-card';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { ResourceType } from '../../../src/player/resource-type';
import type { pbMsg } from '../../../src/protocol/messages';
import {
  BoardSnapshot,
  balanceOf,
  bubbleIdsOn,
  type Cell,
  chainOf,
  countItems,
} from '../board-snapshot';
import { type Bot, defineBotFeature, type Explanation, type Move } from '../feature';
import { forcedStep } from '../follow-guide';
import { Ledger, resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { passTactics } from '../passes';
import { type Touch, waitForEndOfBoardChange } from '../touch';
import { visibleNode } from '../visible-nodes';
import { Visits } from '../visits';
import { boardTactics, canAffordTap, canMake, tapProducer } from './board';
import { deliverBest } from './orders';
import { claimWaitingItem } from './unclaimed';

const named = declareMoves('chef', {
  all: [
    'enter the kitchen',
    'leave the kitchen',
    'put an ingredient in',
    'take an ingredient back',
    'take a dish out',
    'speed up a machine',
  ],
});

const BELLS = 'bells in the pass';
const STAR = resourceName(ResourceType.Star);
/** With less energy, it isn't worth going to the kitchen. */
const MIN_ENERGY = 20;
/** Share of the player's taps on producers that happen in the kitchen while the event runs. */
const KITCHEN_SHARE = 0.6;
/** Seconds between two visits to the kitchen. */
const AWAY = 120;
/** For a random choice: one in 40 is true, and makes the bot do something unnecessary. */
const WHIMS = Array.from({ length: 40 }, (_, index) => index === 0);

const chef = () => ChefController.instance;
const isInKitchen = () => BoardController.curBoardType === BoardType.CHEF;

/**
 * Cooks for the kitchen's orders until the energy is used up or the player has had enough. In the
 * kitchen, no move of the main board is possible.
 */
export const feature = defineBotFeature((bot) => {
  const play = boardTactics(bot);
  const pass = passTactics(bot, 'chef', (touch) => touch.tapEntrance(ClientActivityType.CHEF_PASS));
  const taps = { kitchen: 0, all: 0 };
  const visits = new Visits(bot, AWAY);
  let isTidying = false;
  /** The kitchen's items when the books were last updated. */
  let held = new Ledger();
  /**
   * The bubbles that were left when the latest run ended. All others had already burst into stars.
   */
  let lastBubbles: readonly string[] = [];
  bot.scope.add(chefHooks.closing, () => {
    lastBubbles = bubbleIdsOn(chef().userChefData.board);
  });

  function moveIn(data: BoardData): Move | undefined | false {
    const board = new BoardSnapshot(isTidying, data);
    isTidying = board.isTidying;
    const machines = machinesOn(data);
    const recipes = planDishes(board, machines);
    return (
      deliverBest(board) ??
      (bot.pick(WHIMS) ? whim(bot, board, machines) : undefined) ??
      machines.map((machine) => useMachine(machine, board, recipes)).find(Boolean) ??
      play.collect(board) ??
      claimWaitingItem(board) ??
      (play.merge(board) || play.sell(board) || produce(board) || play.leisure(board))
    );
  }

  return {
    *holdings() {
      held = countKitchenItems();
      yield* held;
      for (const { exp } of bellRecords()) yield [BELLS, exp];
    },
    tactics: {
      collect: pass.whileBuying,
      merge() {
        const isDue = visits.canVisitBoard && taps.kitchen <= KITCHEN_SHARE * taps.all;
        return isDue && chef().canPlay() && balanceOf(ResourceType.Power) >= MIN_ENERGY && enter;
      },
      leisure: pass.atLeisure,
    },
    forcedMove() {
      if (!isInKitchen() || forcedStep()) return undefined;
      const { board } = chef().userChefData;
      return visits.nextMove(() => !!board && moveIn(board)) ?? leave;
    },
    explainsFirst: true,
    explainChangesFromNow() {
      const [explain, wasInKitchen] = [explainKitchen(held, () => lastBubbles), isInKitchen()];
      return (open, move) => {
        explain(open, move);
        if (move?.name !== 'produce' || !chef().canPlay()) return;
        taps.all++;
        taps.kitchen += Number(wasInKitchen);
      };
    },
    // The kitchen's guide ends with the menu open. The menu blocks the next move, but the bot can't
    // notice that by itself, because the menu has no mask.
    isBlocking: () => isInKitchen() && !!visibleNode('atlas_view'),
    // The bot only closes this window, because its other button would lead to the kitchen in the
    // middle of another move.
    windows: {
      chef_rule_view: (touch) => touch.tapNow(visibleNode('chef_rule_view/panel/close_btn')),
    },
  };
});

// ---- books ----

const bellRecords = () =>
  passRecords().filter(({ activityType }) => activityType === chef().activityType);

const ingredientsIn = ({ data }: Machine): string[] => data.items.map(({ itemId }) => itemId);

/**
 * Counts the items in the kitchen, minus those with which every player begins. So a new run changes
 * nothing in the books.
 */
function countKitchenItems(): Ledger {
  const { board, unclaimedItemData } = chef().userChefData;
  const held = countItems(board, unclaimedItemData);
  if (!board) return held;
  for (const itemId of machinesOn(board).flatMap(ingredientsIn)) held.add(itemId, 1);
  for (const { item } of board.kind.layout()) held.add(String(item), -1);
  return held;
}

/**
 * Counts the stars on the board, in its box and in the machines. Each of these items is worth one
 * star.
 */
function countStars(board: BoardData): number {
  const { datas } = chef().userChefData.unclaimedItemData;
  const itemIds = [
    ...board.gameBoard.freeItems.map(({ itemId }) => itemId),
    ...datas.flatMap(({ itemId, count }) => Array<string>(count).fill(itemId)),
    ...machinesOn(board).map(({ data }) => data.targetItem),
  ];
  return itemIds.filter((itemId) => ItemFactory.createItem(itemId) instanceof ResourceItem).length;
}

/**
 * Explains what changes in the kitchen without a move: two ingredients become a dish when it is
 * taken out, bubbles burst, and the end of a run empties everything.
 */
function explainKitchen(held: Ledger, lastBubbles: () => readonly string[]): Explanation {
  const { activityId, board } = chef().userChefData;
  const records = bellRecords().map(({ activityId, exp }) => ({ activityId, exp }));
  const earnsBells = isInKitchen() && passOf('chef').isOpenToPlayer;
  const loads = (board ? machinesOn(board) : []).map(ingredientsIn);
  const bubbles = bubbleIdsOn(board);
  const looseStars = board ? countStars(board) : 0;
  return (open, move) => {
    for (const { activityId: run, exp } of records) {
      if (!passOf('chef').recordOf(run)) open.add(BELLS, exp);
    }
    if (earnsBells && move?.name === 'deliver') {
      open.explain([[BELLS, Ledger.of(move.change ?? []).amount(STAR)]]);
    }
    const now = chef().userChefData;
    if (!board) return;
    if (!now.board || now.activityId !== activityId) {
      const burst = bubbles.filter((id) => !lastBubbles().includes(id));
      open.addAll(held).explain([[STAR, looseStars + burst.length]]);
      return;
    }
    for (const [index, { type, data }] of machinesOn(now.board).entries()) {
      const [one, two] = loads[index] ?? [];
      if (!one || !two || !data.isEmpty) continue;
      const dish = ItemHelper.menuConfig(one, two, type)?.menuList;
      open.add(one, 1).add(two, 1);
      open.explain([[dish ?? CookConfig.getTrashCookData(type)?.trashItemId ?? '', 1]]);
    }
    const left = bubbleIdsOn(now.board);
    const burst = bubbles.filter((id) => !left.includes(id));
    open.explain([[board.kind.bubbleBreakItemId(), burst.length]]);
  };
}

// ---- choices ----

/**
 * Returns the recipes of the dishes that orders still need. From now on, their ingredients count as
 * needed on `board`.
 */
function planDishes(board: BoardSnapshot, machines: readonly Machine[]): pbMsg.MenuRule[] {
  const cooking = machines.map(({ data }) => data.targetItem);
  const waiting = machines.filter(({ data }) => data.isFree()).flatMap(ingredientsIn);
  const recipes = [...board.wanted.keys()]
    .filter((dish) => board.spareCount(dish) < 0 && !cooking.includes(dish))
    .flatMap((dish) => ItemHelper.getModelOnMenuById(dish) ?? []);
  for (const itemId of recipes.flatMap(materialsOf)) {
    if (waiting.includes(itemId)) waiting.splice(waiting.indexOf(itemId), 1);
    else board.wanted.set(itemId, (board.wanted.get(itemId) ?? 0) + 1);
  }
  return recipes;
}

const materialsOf = ({ materialOne, materialTwo }: pbMsg.MenuRule) => [materialOne, materialTwo];

function useMachine(machine: Machine, board: BoardSnapshot, recipes: readonly pbMsg.MenuRule[]) {
  const { data, type } = machine;
  if (!data.isFree())
    return data.isWorkDone() && board.emptyCells > 0 ? takeDish(machine) : undefined;
  const cellOf = (itemId?: string) => board.free.find(({ item }) => item.itemId === itemId);
  const pairs = recipes.filter(({ cookTool }) => cookTool === type).map(materialsOf);
  const first = data.firstItem?.itemId;
  if (!first) return putIn(machine, cellOf(pairs.find((pair) => pair.every(cellOf))?.[0]));
  const partners = pairs.filter((pair) => pair.includes(first)).flat();
  const partner = cellOf(partners.find((itemId) => itemId !== first && cellOf(itemId)));
  return putIn(machine, partner) ?? (board.emptyCells > 0 ? takeBack(machine) : undefined);
}

/** Taps a producer for the missing ingredient that needs the fewest further items. */
function produce(board: BoardSnapshot): Move | undefined {
  if (board.emptyCells === 0) return undefined;
  const producers = board.free.filter(
    ({ item }) => item instanceof ProduceItem && item.canProduce && canAffordTap(item),
  );
  const [grid] = [...board.wanted.keys()]
    .filter((itemId) => board.spareCount(itemId) < 0)
    .sort((a, b) => board.missingPieces(a) - board.missingPieces(b))
    .flatMap((itemId) => producers.filter(({ item }) => canMake(item, chainOf(itemId))));
  return grid && tapProducer(grid);
}

/** Makes an unnecessary move: speeds up a machine, or puts in any cheap item that it accepts. */
function whim(bot: Bot, { free }: BoardSnapshot, machines: readonly Machine[]): Move | undefined {
  const machine = bot.pick(machines);
  if (!machine) return undefined;
  if (machine.data.isWorking()) return speedUp(machine);
  const cheap = free.filter(
    ({ item }) => item.itemConfig.lv < 3 && !machine.refusalReason(item.itemId),
  );
  return putIn(machine, bot.pick(cheap));
}

// ---- moves ----

function changeBoard(from: BoardType, to: BoardType): void {
  BoardController.exitBoard(from);
  BoardController.enterBoard(to);
}

const enter: Move = {
  name: named('enter the kitchen'),
  byRules() {
    changeBoard(BoardType.MAIN, BoardType.CHEF);
    chef().tryParticipateIn();
  },
  async byTouch(touch) {
    await touch.tap('change/chef');
    await waitForEndOfBoardChange(touch);
  },
};

const leave: Move = {
  name: named('leave the kitchen'),
  page: 'any',
  byRules: () => changeBoard(BoardType.CHEF, BoardType.MAIN),
  async byTouch(touch) {
    await touch.tap('back_btn');
    await waitForEndOfBoardChange(touch);
  },
};

/**
 * Returns the cell on which the finger touches the machine. The machine's slots cover its other
 * cells.
 */
const bodyCellOf = ({ grids }: Machine) => grids.at(-1) as GameBoardGrid;

const throughPanel = (machine: Machine, button: string) => async (touch: Touch) => {
  if (!visibleNode(`machine_${machine.data.machineName}/chosen`))
    touch.selectCell(bodyCellOf(machine));
  await touch.tap(button);
};

const putIn = (machine: Machine, grid: Cell | undefined): Move | undefined =>
  grid && {
    name: named('put an ingredient in'),
    grid,
    byRules: () => machine.putItemIn(grid),
    byTouch: (touch) => touch.drag(grid, bodyCellOf(machine)),
  };

const takeBack = (machine: Machine): Move => ({
  name: named('take an ingredient back'),
  byRules: () => machine.returnIngredient(),
  byTouch: throughPanel(machine, 'free_container/icon_remove'),
});

const takeDish = (machine: Machine): Move => ({
  name: named('take a dish out'),
  byRules: () => machine.takeTargetItem(),
  byTouch(touch) {
    touch.selectCell(bodyCellOf(machine));
    if (machine.data.isWorkDone()) touch.selectCell(bodyCellOf(machine));
  },
});

/**
 * Speeds up a machine when that costs only one diamond, but not in its last seconds: the price
 * would fall while the finger is still on its way.
 */
function speedUp(machine: Machine): Move | undefined {
  const left = machine.data.curWorkCdTime;
  const isLastStep = left >= 15 && left <= tunables.minutesSkippedPerDiamond * 60;
  if (!isLastStep || balanceOf(ResourceType.Diamond) < 1) return undefined;
  return {
    name: named('speed up a machine'),
    change: [[resourceName(ResourceType.Diamond), -1]],
    byRules: () => machine.payAndFinishDish(),
    byTouch: throughPanel(machine, 'machine_speedup'),
  };
}
