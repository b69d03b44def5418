import { LOWEST_LEVEL_WITH_GIFT_STAR } from '../../../content/tables/tunables';
import { tunables } from '../../config/tunables';
import { random } from '../../engine';
import type { BoardData } from './board-data';
import { BoardType } from './game-board-define';
import { ItemType } from './item-define';
import { ItemHelper, type ItemRow } from './item-helper';
import { guideState, orders, player } from './ports';
import { WeightRandom } from './weight-random';

/*
 * What a merge may give besides the next item of the chain: a gift and a bubble. `row` is the table
 * row of that next item. The functions expect the board as it is before the merge.
 */

const GIFT_STAR = '10225';
const NEVER_WITH_GIFT_STAR: ReadonlySet<ItemType> = new Set([
  ItemType.Resource,
  ItemType.Activity,
  ItemType.BoxProduce,
  ItemType.Prop,
]);
/** Merging two items into this one always gives a bubble while a guide wants to explain bubbles. */
const FIRST_BUBBLE_ITEM = '10055';
const LOWEST_SMART_PROBABILITY = 5;

export function chooseMergeGift({ boardType }: BoardData, row: ItemRow): string | undefined {
  switch (boardType) {
    case BoardType.MAIN:
      return row.lv >= LOWEST_LEVEL_WITH_GIFT_STAR && !NEVER_WITH_GIFT_STAR.has(row.isCreator)
        ? GIFT_STAR
        : undefined;
    case BoardType.AUTUMN:
      return row.isCreator === ItemType.Merge
        ? new WeightRandom().addItems(...ItemHelper.produceEntries(row)).nextByPercent()?.id
        : undefined;
    default:
      return undefined;
  }
}

export interface BubbleOffer {
  readonly itemId: string;
  /** Whether the bubble is offered because an order wants exactly this item. */
  readonly smart: boolean;
}

/**
 * Item of the previous smart bubble. It is remembered because two smart bubbles in a row never
 * contain the same item.
 */
let lastSmartBubbleId = '';

export function forgetSmartBubbleItem(): void {
  lastSmartBubbleId = '';
}

export function chooseBubble(board: BoardData, row: ItemRow): BubbleOffer | null {
  if (board.boardType === BoardType.AUTUMN) return null;
  if (player.level() < tunables.guideLevelLimit) return null;
  const smartId = chooseSmartBubble(board);
  if (smartId) {
    lastSmartBubbleId = smartId;
    return { itemId: smartId, smart: true };
  }
  const isLucky =
    random.next() < bubbleChancePercent(board, row) / 100 ||
    (row.id === FIRST_BUBBLE_ITEM && guideState.wantsBubble());
  return isLucky && row.bubbleItems ? { itemId: row.bubbleItems, smart: false } : null;
}

function chooseSmartBubble({ boardType, gameBoard }: BoardData): string | undefined {
  const wanted = orders
    .getAllNeedItemIds(boardType)
    .filter((id) => id !== lastSmartBubbleId && !gameBoard.hasItemIdInBoard(id))
    .filter((id) => bubbleProbability(id) >= LOWEST_SMART_PROBABILITY);
  if (wanted.length === 0 || random.next() >= tunables.wantedBubbleChance / 100) return undefined;
  return wanted[random.integerBetween(0, wanted.length - 1)];
}

const bubbleProbability = (itemId: string): number =>
  ItemHelper.itemConfigForId(itemId)?.bubbleProb ?? Number.NEGATIVE_INFINITY;

/** Returns the chance of a bubble in percent. It may be below 0 (never) or above 100 (always). */
export function bubbleChancePercent({ boardType, gameBoard }: BoardData, row: ItemRow): number {
  const { id, lv, ownchain } = row;
  const own = gameBoard.freeItems.map(({ itemConfig }) => itemConfig).filter(isOfChain(ownchain));
  const wanted = orders
    .getAllNeedItemIds(boardType)
    .flatMap((itemId) => ItemHelper.itemConfigForId(itemId) ?? [])
    .filter(isOfChain(ownchain));
  return (
    row.bubbleProb +
    lv * tunables.bubbleChancePerLevel +
    (own.some((one) => one.id === id) ? tunables.bubbleChanceIfOwned : 0) +
    (own.some((one) => one.lv >= lv) ? 0 : tunables.bubbleChanceIfAboveOwned) +
    (wanted.some((one) => one.lv === lv + 1) ? tunables.bubbleChanceIfNextIsWanted : 0) +
    wanted.length * tunables.bubbleChancePerOrder
  );
}

const isOfChain =
  (chain: string) =>
  ({ ownchain }: ItemRow): boolean =>
    ownchain === chain;
