import { UpdateUnclaimedDisplayItem } from '../../player/server-changes';

/** What an item is: the column `isCreator` of its row. */
export enum ItemType {
  Merge = 0,
  TapProduce = 1,
  AutoProduce = 2,
  /** Has one filling; leaves when that is spent. */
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

// What the column `useRestype` tells of props, tools and machines.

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

// States; they are saved with the item.

export enum ItemState {
  Normal = 0,
  /** Covered; a merge beside it uncovers it. */
  Invisible = 1,
  /** Seen but fixed; an equal item frees it. */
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

/** What an item holds when it comes to the board. */
export enum ItemInitialState {
  Normal = 0,
  FullRoundStore = 1,
  OneRoundStore = 2,
  EmptyStore = 3,
  Sealed = 4,
}

// What came of a touch.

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

/** How an extra item of a production lands. */
export enum ExtraBornType {
  NONE = '',
  NICE = 'extra_born',
  BLAST = 'extra_born_blast',
}

export enum BornActivityType {
  NONE = 0,
  FIREFLY = 1,
}

/** A producer's rounds grow longer with each refill of the day, up to this many times. */
export const MAX_RECOVER_INCREASE_COUNT = 3;
/** What the last item of a chain merges to. */
export const TOP_OF_THE_MERGE_LINE_MARK = '0';

/** News of boards, sent through the event manager. */
export const BoardEvent = {
  UpdateUnclaimedDisplayItem,
  /** With `itemId`: producers of this kind were refilled by the time that passed. */
  ItemFillStoreEvent: 'com.game.event.merge.itemfillstore',
  /** With a `BubbleBreak`. */
  BubbleBreakEvent: 'com.game.event.merge.bubblebreak',
  /** Chains have left the game. With `items`: what was replaced, and by what. */
  RecycleItemEvent: 'com.game.event.merge.recycleitem',
} as const;
