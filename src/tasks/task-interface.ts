import { OrdersChangedEvent } from '../board/view/orders-changed';

export { TaskState } from '../player/task-data';

/** Kinds of orders; saved with the player's record. */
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

/** What orders can pay. */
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

/** News of orders, sent through the event manager. */
export const TaskEvent = {
  /** With the type of the board whose orders came or went. */
  AddTaskItem: OrdersChangedEvent,
  /** With an `UpdateTaskView`: what the orders want is there, or no longer. */
  UpdateTaskView: 'com.task.eventname.updateTaskItem',
  /** The store has other items on sale. */
  UpdateTaskSaleTag: 'com.task.eventname.updateTaskSaleTag',
  /** Card orders may be swapped again. */
  MainCardTaskAdRefresh: 'com.task.eventname.mainCardRaskAdRefresh',
  /** The rose order may be swapped again. */
  RosePassAdRefresh: 'com.task.eventname.rosePassAdRefresh',
  /** With the order that the player has swapped for the next one. */
  Replaced: 'com.task.eventname.replaced',
  /** With a `Delivery`, after it was paid and before it is saved. */
  Delivered: 'com.task.eventname.delivered',
} as const;

export interface UpdateTaskView {
  readonly boardType: number;
  /** All that an order wants is there now, and was not before. */
  readonly hasNewCompleteTask: boolean;
}

/** It comes to the board itself when there is room. */
export const BagItemId = '10241';
