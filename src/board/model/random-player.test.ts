/*
 * Plays one long seeded game of random moves on a main board and audits the items after each move.
 * The functions in `moves` call the real rules on the shared `board`, `slots` and `waiting`, and
 * book in `ledger` what each result reports. `owned` then counts from scratch what is really
 * there, and the test compares the two. A gain or loss that no result mentions therefore fails at
 * the very move that caused it. The mocked `player` port keeps the energy and the waiting items
 * inside this test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { itemsOn, useSmallTables } from '../../../tests/support/small-tables';
import { RandomGenerator } from '../../core/random-generator';
import { setupFreshRules } from '../../core/setup-rules';
import { TickManager } from '../../core/tick-manager';
import { random, setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { pbMsg } from '../../protocol/messages';
import { BoardData } from './board-data';
import { BoardFuncHelper } from './board-func-helper';
import { advanceBoard, breakBubble } from './board-time';
import { dropItem } from './drag-items';
import { BoardType } from './game-board-define';
import { BornActionResult, DragResult } from './item-define';
import { ItemFactory } from './item-factory';
import { putItemInBoard, putItemInBoardManually } from './move-items';
import { sellItem, speedUpItem, startOpeningBox, unsealItem } from './operate-items';
import { player } from './ports';
import { itemBorn } from './use-items';
import { moveToBoard, storeItem } from './warehouse-items';

/*
 * Plays random moves and keeps a ledger. The result of a move must explain every item that the
 * player has gained or lost by it.
 */

const CORNER = { x: 0, y: 0 };
const PRESENTS = ['wand1', 'saw1', 'glass1', 'juicer1', 'box1', 'stump1', 'hen1', 'tree1', 'wood5'];

let board: BoardData;
let waiting: string[];
let energy: number;
/**
 * `restart` replaces the board but not these slots, so stored items outlive it. `beforeEach`
 * doesn't empty them either, which a second test in this file would have to do.
 */
const slots: { itemData: pbMsg.BoardItem | null }[] = [1, 2, 3].map(() => ({ itemData: null }));

/** How many of each item the player must have, according to the results of the moves. */
let ledger: Map<string, number>;
/** Results that have occurred at least once. */
const seen = new Set<string>();

function changeLedger(itemId: string, change: number): void {
  const count = (ledger.get(itemId) ?? 0) + change;
  // `owned` has no entry for an absent item, so a count of zero must go too, or the sizes of the
  // two maps would differ. A negative count stays and makes the comparison fail.
  if (count === 0) ledger.delete(itemId);
  else ledger.set(itemId, count);
}
const addToLedger = (
  ...items: readonly ({ readonly itemId: string } | null | undefined)[]
): void => {
  for (const item of items) if (item) changeLedger(item.itemId, 1);
};
const removeFromLedger = (...items: readonly ({ readonly itemId: string } | null)[]): void => {
  for (const item of items) if (item) changeLedger(item.itemId, -1);
};

/**
 * Needs a list with at least one element: the cast hides the `undefined` that an empty one would
 * give.
 */
const pickAny = <T>(list: readonly T[]): T => list[random.integerBetween(0, list.length - 1)] as T;
const someGrid = () => pickAny(board.gameBoard.boardGrids.filter(({ item }) => item));

const moves: Readonly<Record<string, () => void>> = {
  drop() {
    const from = someGrid();
    const { item } = from;
    // This list contains `from` itself, so it is never empty, and an item can also be dropped on
    // its own cell. Half of the drops aim at this list, because two equal items would rarely meet
    // by pure chance.
    const equal = board.gameBoard.boardGrids.filter((one) => one.item?.itemId === item?.itemId);
    const to = pickAny(random.next() < 0.5 ? equal : board.gameBoard.boardGrids);
    // Must be read before `dropItem`, which may leave another item, or none, in the target cell.
    const { item: target } = to;
    const result = dropItem(board, from, to);
    seen.add(DragResult[result.kind]);
    switch (result.kind) {
      case DragResult.Merge:
      case DragResult.Universal:
        expect(result.merge.newItem.itemId).toBe(target?.itemConfig.mergeTarget);
        removeFromLedger(item, target);
        addToLedger(result.merge.newItem, result.merge.gift?.item);
        break;
      case DragResult.Slice:
        removeFromLedger(item, target);
        addToLedger(...result.puts.map((put) => put.item));
        break;
      case DragResult.Process:
        // Here, as with a boost, the target isn't booked out; just the dragged item is used up. A
        // merge or a slice uses up both. Kinds without a case, such as a switch, must leave the
        // ledger as it is.
        removeFromLedger(item);
        addToLedger(...result.puts.map((put) => put.item));
        break;
      case DragResult.Boost:
        removeFromLedger(item);
    }
  },

  use() {
    const grid = someGrid();
    const { item } = grid;
    const before = energy;
    const result = itemBorn(board, grid);
    seen.add(BornActionResult[result.actionResult]);
    if (result.unlockBox) startOpeningBox(board, grid);
    if (result.disappear) removeFromLedger(item);
    addToLedger(...result.puts.map((put) => put.item));
    // Energy must fall exactly when the item has an energy cost and something was born. A use that
    // is refused, for example on a full board, has to be free.
    expect(before > energy).toBe(Boolean(item?.itemConfig.energyUse && result.bornItem));
  },

  produceAlone() {
    // `filter` finishes before the first item is born, so the producers are chosen from the board
    // as it was before this move.
    const results = board.gameBoard.boardGrids
      .filter((grid) => grid.isItemCanAutoProduce)
      .map((grid) => itemBorn(board, grid, false));
    addToLedger(...results.flatMap(({ puts }) => puts).map((put) => put.item));
  },

  wait() {
    const floating = board.gameBubbles.length;
    TickManager.syncTimestamp(TickManager.timestamp + random.integerBetween(1, 60));
    advanceBoard(board, TickManager.timestamp);
    // Items in bubbles aren't in the ledger. Each bubble that disappears while time passes must
    // leave one item '10215' behind: with 3 bubbles before and 1 after, the ledger gains 2 of
    // them.
    changeLedger('10215', floating - board.gameBubbles.length);
    energy = Math.min(5, energy + 1);
  },

  buyBubble() {
    const [bubble] = board.gameBubbles;
    if (!bubble) return;
    seen.add('Bubble');
    // The item is booked now because `owned` doesn't count it while it floats.
    breakBubble(board, bubble, bubble.item.itemId);
    addToLedger(bubble.item);
  },

  sell() {
    const grid = someGrid();
    const { item } = grid;
    if (sellItem(board, grid)) removeFromLedger(item);
  },

  present() {
    const item = ItemFactory.createItem(pickAny(PRESENTS));
    if (item) addToLedger(putItemInBoard(board, item, CORNER).item);
  },

  // ---- moves that neither add nor remove items ----

  placeWaitingItem() {
    const item = ItemFactory.createItem(waiting[0] ?? '');
    // The id leaves the queue only after the item has found a cell. Otherwise a full board would
    // lose it.
    if (item && putItemInBoardManually(board, item, CORNER)) waiting.shift();
  },
  store: () => void storeItem(someGrid(), pickAny(slots)),
  takeBack: () => void moveToBoard(board, pickAny(slots), CORNER),
  unlock: () => void unsealItem(board, someGrid()),
  speedUp: () => void speedUpItem(board, someGrid(), 60),
  bet: () => BoardFuncHelper.applyDoubleBet(random.next() < 0.5),
  restart() {
    // Saving, loading and saving again must give the same bytes, so a field that gets lost on
    // loading shows up here, even if the item counts still agree.
    const saved = pbMsg.UserBoardData.encode(board.serialization());
    board = new BoardData(BoardType.MAIN, pbMsg.UserBoardData.decode(saved));
    expect(pbMsg.UserBoardData.encode(board.serialization())).toEqual(saved);
  },
};

/** Relative chance of each move. Moves that aren't listed have a weight of 1. */
const weights: Readonly<Record<string, number>> = { drop: 30, use: 40, wait: 4, present: 2 };
/**
 * Each name appears as often as its weight says. The four listed moves fill 76 places and the
 * other ten one each, so a drop has a chance of 30 in 86.
 */
const choices = Object.keys(moves).flatMap((name) => Array<string>(weights[name] ?? 1).fill(name));

/**
 * Counts the player's items on the board, in the warehouse and among those that wait for a free
 * cell.
 */
function owned(): Map<string, number> {
  const stored = slots.flatMap(({ itemData }) => itemData?.id ?? []);
  const counts = new Map<string, number>();
  for (const id of [...Object.values(itemsOn(board)), ...waiting, ...stored]) {
    counts.set(id, (counts.get(id) ?? 0) + 1);
  }
  return counts;
}

beforeEach(() => {
  useSmallTables({ wood3: { bubbleProb: 20 }, wood4: { bubbleProb: 50 } });
  setHost(new NodeHost());
  setupFreshRules([], 1_700_000_000);
  [waiting, energy] = [[], 5];
  vi.spyOn(player, 'level').mockReturnValue(20);
  vi.spyOn(player, 'keepForLater').mockImplementation((itemId) => void waiting.push(itemId));
  vi.spyOn(player, 'energy').mockImplementation(() => energy);
  // Subtracts even if the energy doesn't suffice. The rules must therefore notice a lack of energy
  // before they spend, or the check in `use` fails.
  vi.spyOn(player, 'spendEnergy').mockImplementation((cost) => {
    energy -= cost;
    return energy >= 0;
  });
});
afterEach(() => {
  vi.restoreAllMocks();
  // The double bet is real state and not a mock, so `restoreAllMocks` doesn't reset it.
  BoardFuncHelper.applyDoubleBet(false);
});

test('10,000 random moves lose no item and duplicate none', () => {
  // The fixed seed is meant to repeat the same game, so that a failing step can be reached again.
  const chance = new RandomGenerator(20_260_101);
  vi.spyOn(random, 'next').mockImplementation(() => chance.random());
  board = new BoardData(BoardType.MAIN);
  ledger = owned();
  for (let step = 0; step < 10_000; step++) {
    const name = pickAny(choices);
    moves[name]?.();
    const counts = owned();
    // Comparing the sizes catches items that the ledger doesn't know at all. `expect` runs only on
    // a mismatch, where it prints the difference.
    const isRight =
      counts.size === ledger.size && [...ledger].every(([id, n]) => counts.get(id) === n);
    if (!isRight) expect(counts, `after move ${step}, ${name}`).toEqual(ledger);
  }
  // The test proves something only if all kinds of results have occurred.
  const drops = ['Reset', 'Switch', 'Merge', 'Universal', 'Slice', 'Boost', 'Process'];
  const uses = ['Success', 'BoardFull', 'EnergyNotEnough', 'ItemNoStore', 'BoxIsUnlocking'];
  expect([...seen]).toEqual(expect.arrayContaining([...drops, ...uses, 'Bubble']));
});
