import { UpdateUnclaimedDisplayItem } from '../../player/server-changes';

/** How long something lasts from its beginning to its end, not what is left of it. */
export type TotalSeconds = number;

/** Kind of an item, as in the column `isCreator` of its row. */
export enum ItemType {
  Merge = 0,
  TapProduce = 1,
  AutoProduce = 2,
  /** A producer that is filled only once, and leaves the board when it is empty. */
  DisappearProduce = 3,
  Resource = 4,
  Activity = 5,
  BoxProduce = 6,
  Prop = 7,
  LegacyDisappearProduce = 8,
  CustomBox = 9,
  MainCardBox = 10,
  MatchCardBox = 11,
  Tool = 12,
  Machine = 13,
  Collect = 14,
  LegacyDisappearAutoProduce = 15,
}

// Values of the column `useRestype` for props, tools and machines.

export enum PropItemType {
  /** Merges with any plain item. */
  Universal = 101,
  Scissor = 102,
  Booster = 103,
}

export enum ToolItemType {
  JUICER = 1001,
}

export enum MachineType {
  OVEN = 2001,
  JUICER = 2002,
}

export enum CustomBoxType {
  NORMAL = 0,
  RARE = 1,
}

// The numbers of the following states are saved with items.

export enum ItemState {
  Normal = 0,
  /** Covered and not visible. A merge in a neighbouring cell uncovers it; it is `Sealed` then. */
  Invisible = 1,
  /** Visible, but it can't be moved or used. An equal item that is merged into it frees it. */
  Sealed = 2,
}

export enum ProduceItemState {
  Normal = 0,
  Cool = 1,
}

export enum BoxItemState {
  LockUp = 0,
  Unlocking = 1,
  Unlock = 2,
}

export enum MachineState {
  NORMAL = 0,
  WORK = 1,
  DONE = 2,
}

/** How a new item begins: with a full store, one round of products, an empty store, or sealed. */
export enum ItemInitialState {
  Normal = 0,
  FullRoundStore = 1,
  OneRoundStore = 2,
  EmptyStore = 3,
  Sealed = 4,
}

// Results of taps and drags.

export enum TouchResult {
  None = 0,
  Select = 1,
  Born = 2,
  OpenChoose = 3,
  CardBox = 4,
  ConfirmUse = 5,
}

export enum DragResult {
  None = 0,
  Reset = 1,
  Switch = 2,
  Merge = 3,
  Universal = 4,
  Slice = 5,
  Boost = 6,
  Process = 7,
}

export enum BornActionResult {
  Failure = 0,
  Success = 1,
  EnergyNotEnough = 2,
  ItemNoStore = 3,
  BoardFull = 4,
  BoxIsUnlocking = 5,
  ActivityOffline = 6,
  ConfigNotFound = 7,
  CardLevelNotEnough = 8,
  BoardClosed = 9,
}

/** Why an item left its cell. */
export enum GridChangeSource {
  NONE = 0,
  SALE = 1,
  TAKE = 2,
  MERGE = 3,
  WAREHOUSE = 4,
  DISAPPEAR = 5,
  TOOL_DROP = 6,
}

/** Effect that is played where an extra item of a production lands. */
export enum ExtraBornType {
  NONE = '',
  NICE = 'extra_born',
  BLAST = 'extra_born_blast',
}

export enum BornActivityType {
  NONE = 0,
  FIREFLY = 1,
}

/**
 * Number of refills per day that make a producer's next refill longer. Later refills don't make it
 * any longer.
 */
export const MAX_RECOVER_INCREASE_COUNT = 3;
/** Value of the column `mergeTarget` for the last item of a chain. */
export const TOP_OF_THE_MERGE_LINE_MARK = '0';

/** Events of the boards, sent through `EventManager`. */
export const BoardEvent = {
  UpdateUnclaimedDisplayItem,
  /** Sent when time has refilled producers of the kind `itemId`. */
  ItemFillStoreEvent: 'com.game.event.merge.itemfillstore',
  /** Sent with a `BubbleBreak` when a bubble was opened or its time was over. */
  BubbleBreakEvent: 'com.game.event.merge.bubblebreak',
  /** Sent when all items of some chains were replaced. `items` contains the old and new ids. */
  RecycleItemEvent: 'com.game.event.merge.recycleitem',
} as const;
