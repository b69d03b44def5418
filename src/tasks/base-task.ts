import { BoardType } from '../board/model/game-board-define';
import { tunables } from '../config/tunables';
import { TaskRewardType, type TaskState } from './task-interface';

/** The columns that the order tables of all boards share. */
export interface TaskRow {
  readonly id: string;
  readonly taskType: number;
  readonly taskItems: readonly string[];
  readonly rewardItems: readonly string[];
  /** Stars; the points of passes come from it too. */
  readonly rewardMagicnum: number;
}

/** One wanted item. */
export interface TaskItem {
  readonly goodId: string;
  /** It is on the board or in the warehouse. */
  isComplete: boolean;
}

export interface TaskReward {
  readonly type: TaskRewardType;
  readonly count: number;
  readonly goodId?: string;
}

/** Default score of an order with a time limit, above that of all others. */
export const timedScore = (board: BoardType): number => (board === BoardType.MAIN ? 99 : 199);

/** An order, made from a row of its table. */
export class BaseTask<Row extends TaskRow = TaskRow> {
  /** Set by its handler. */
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
  /** Ids repeat among kinds, this doesn't. */
  get markStr(): string {
    return `${this.taskType}_${this.taskId}`;
  }

  /** All that it could pay; running events decide which of it counts. */
  get rewardItems(): readonly TaskReward[] {
    this.rewards ??= this.parseRewards();
    return this.rewards;
  }

  /** The chains that nobody wants any more once it is delivered. */
  get retiredChains(): readonly string[] {
    return [];
  }

  /** Seconds that it stays. */
  get timeLimit(): number {
    return Number.POSITIVE_INFINITY;
  }

  getTaskCompletes(): number {
    return this.taskItems.reduce((count, { isComplete }) => count + Number(isComplete), 0);
  }

  /** It stays in the strip, but can't be delivered now. */
  get isOnHold(): boolean {
    return false;
  }

  checkTaskComplete(): boolean {
    return !this.isOnHold && this.getTaskCompletes() === this.taskItems.length;
  }

  /** The part of it that is there, from 0 to 1. */
  getTaskProgress(): number {
    return this.taskItems.length > 0 ? this.getTaskCompletes() / this.taskItems.length : 1;
  }

  /** Orders stand in the strip by their score, the highest first. */
  getScore(): number {
    return this.getDefaultScore() + 100 * this.getTaskProgress();
  }

  /** For analytics of its kind. Called before anything is paid. */
  trackDelivery(): void {}

  protected getDefaultScore(): number {
    return 0;
  }

  /** In the order in which cards show them. */
  protected parseRewards(): TaskReward[] {
    const stars = this.configModel.rewardMagicnum;
    const points = Math.floor(stars / this.starsPerWorkshopPoint);
    return [
      { type: TaskRewardType.WorkshopPassValue, count: points },
      { type: TaskRewardType.ChefPassValue, count: stars },
      ...this.commonRewards(),
    ];
  }

  /** What an order gives on any board. */
  protected commonRewards(): TaskReward[] {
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
