import { BoardType } from '../board/model/game-board-define';
import { tunables } from '../config/tunables';
import { TaskRewardType, type TaskState } from './task-interface';

/** The columns that the order tables of all boards share. */
export interface TaskRow {
  readonly id: string;
  readonly taskType: number;
  readonly taskItems: readonly string[];
  readonly rewardItems: readonly string[];
  /**
   * Number of stars that the order pays. The points that it earns in some passes are calculated
   * from this, too.
   */
  readonly rewardMagicnum: number;
}

/** An item that an order asks for. */
export interface TaskItem {
  readonly goodId: string;
  /** Whether the item is on the board or in the warehouse. */
  isComplete: boolean;
}

export interface TaskReward {
  readonly type: TaskRewardType;
  readonly count: number;
  readonly goodId?: string;
}

/**
 * Default score (`getScore`) of orders with a time limit. It is higher than that of all other
 * orders, so the strip usually shows them first.
 */
export const timedOrderPriority = (board: BoardType): number =>
  board === BoardType.MAIN ? 99 : 199;

/** Identifies an order among those of all types. */
export type OrderKey = string;

/** An order, created from a row of its table. */
export class BaseTask<Row extends TaskRow = TaskRow> {
  /** Set by the order's handler. */
  taskState: TaskState | null = null;
  readonly taskItems: readonly TaskItem[];
  private rewards: readonly TaskReward[] | null = null;

  constructor(readonly configModel: Row) {
    this.taskItems = configModel.taskItems.map((goodId) => ({ goodId, isComplete: false }));
  }

  get taskId(): string {
    return this.configModel.id;
  }
  get taskType(): number {
    return this.configModel.taskType;
  }
  /**
   * Unique key of the order. The id alone isn't unique, because orders of different types can have
   * the same id.
   */
  get markStr(): OrderKey {
    return `${this.taskType}_${this.taskId}`;
  }

  /** All rewards that the order could pay. Some of them count only during a live event. */
  get rewardItems(): readonly TaskReward[] {
    this.rewards ??= this.possibleRewards();
    return this.rewards;
  }

  /** The chains whose items no order needs any more after this order is delivered. */
  get chainsRetiredByDelivery(): readonly string[] {
    return [];
  }

  /** Seconds for which the order stays open. */
  get timeLimit(): number {
    return Number.POSITIVE_INFINITY;
  }

  getTaskCompletes(): number {
    return this.taskItems.reduce((count, { isComplete }) => count + Number(isComplete), 0);
  }

  /** Whether the order stays in the strip, but can't be delivered now. */
  get isOnHold(): boolean {
    return false;
  }

  checkTaskComplete(): boolean {
    return !this.isOnHold && this.getTaskCompletes() === this.taskItems.length;
  }

  /** Share of the wanted items that the player has, from 0 to 1. */
  getTaskProgress(): number {
    return this.taskItems.length > 0 ? this.getTaskCompletes() / this.taskItems.length : 1;
  }

  /** The strip sorts orders by their score, the highest first. */
  getScore(): number {
    return this.getDefaultScore() + 100 * this.getTaskProgress();
  }

  /**
   * Reports the delivery to the analytics of this type of order. Called before any reward is paid.
   */
  trackDelivery(): void {}

  protected getDefaultScore(): number {
    return 0;
  }

  /** Returns all rewards that the order could pay. The stars come last. */
  protected possibleRewards(): TaskReward[] {
    const stars = this.configModel.rewardMagicnum;
    const points = Math.floor(stars / this.starsPerWorkshopPoint);
    return [
      { type: TaskRewardType.WorkshopPassValue, count: points },
      { type: TaskRewardType.ChefPassValue, count: stars },
      ...this.rewardsOnAnyBoard(),
    ];
  }

  /** Returns the rewards that an order can pay on any board. */
  protected rewardsOnAnyBoard(): TaskReward[] {
    const { rewardMagicnum: stars, rewardItems } = this.configModel;
    return [
      { type: TaskRewardType.RosePassItem, count: 1 },
      ...rewardItems.map((goodId) => ({ type: TaskRewardType.RewardGood, count: 1, goodId })),
      ...(stars > 0 ? [{ type: TaskRewardType.RewardStar, count: stars }] : []),
    ];
  }

  protected get starsPerWorkshopPoint(): number {
    return tunables.starsPerWorkshopPoint;
  }
}
