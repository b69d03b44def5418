import { OrdersChangedEvent } from '../board/view/orders-changed';

export { TaskState } from '../player/task-data';

/** The types of orders. These numbers are saved in the player's record. */
export enum TaskType {
  MainTask = 1,
  SublineTask = 2,
  RandomLowlyTask = 3,
  SmartTask = 4,
  MainCardTask = 5,
  MatchCardTask = 6,
  RosePassTask = 7,
  CupLimitTask = 8,
  CupTask = 9,
  CupSmartTask = 10,
  ChefTask = 11,
  ChefSmartTask = 12,
  PetLimitTask = 13,
  WorkshopTask = 14,
}

/** The types of rewards that an order can pay. */
export enum TaskRewardType {
  RewardGood = 0,
  RewardStar = 1,
  RewardExp = 2,
  RewardLike = 3,
  ActivityItem = 4,
  ActivityGood = 5,
  NationalItem = 6,
  RosePassItem = 9,
  Cup = 10,
  Theme = 11,
  CupPassValue = 12,
  ChefPassValue = 13,
  PetPassValue = 14,
  PetScoreReduce = 15,
  MidAtumPassValue = 16,
  HalloweenHammer = 17,
  WorkshopPassValue = 18,
}

/** Events about orders, sent by the `EventManager`. */
export const TaskEvent = {
  /** Orders of a board were opened or have ended. Sent with the type of the board. */
  AddTaskItem: OrdersChangedEvent,
  /**
   * The open orders of a board have changed, for example because the player has gained or lost a
   * wanted item. Sent with an `UpdateTaskView`.
   */
  UpdateTaskView: 'com.task.eventname.updateTaskItem',
  /** The store has other items on sale. */
  UpdateTaskSaleTag: 'com.task.eventname.updateTaskSaleTag',
  /** The player may swap a card order again. */
  MainCardTaskAdRefresh: 'com.task.eventname.mainCardRaskAdRefresh',
  /** The player may swap the order of the rose pass again. */
  RosePassAdRefresh: 'com.task.eventname.rosePassAdRefresh',
  /** The player has swapped an order for another one. Sent with the old order. */
  Replaced: 'com.task.eventname.replaced',
  /**
   * An order was delivered. Sent with a `Delivery`, after the rewards were paid and before the
   * record is saved.
   */
  Delivered: 'com.task.eventname.delivered',
} as const;

export interface UpdateTaskView {
  readonly boardType: number;
  /** Whether an order has just become ready, because the player now has all its items. */
  readonly hasNewCompleteTask: boolean;
}

/** Id of the bag. As a reward, it goes directly to the board if there is a free cell. */
export const BagItemId = '10241';
