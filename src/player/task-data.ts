import { pbMsg } from '../protocol/messages';

export enum TaskState {
  CanNotAccept = 1,
  DoTasking = 2,
  CompleteTask = 3,
}

interface Kind {
  readonly completed: Set<string>;
  readonly doing: Set<string>;
  /** When an order of this kind was last accepted, as a timestamp in seconds. 0 for never. */
  acceptTime: number;
  limits: pbMsg.TaskLimitedTimeData[];
}

/** The open and the delivered orders, by kind of order. */
export class TaskData {
  private readonly kinds = new Map<number, Kind>();

  /** Returns the delivered orders of this type, or of all types if it is omitted. */
  getCompletedTasks(type?: number): string[] {
    return this.selectKinds(type).flatMap(({ completed }) => [...completed]);
  }

  checkTaskComplete(taskId: string, type?: number): boolean {
    return this.selectKinds(type).some(({ completed }) => completed.has(taskId));
  }

  /**
   * Whether all these orders were delivered. The id "0" is ignored, because tables contain it where
   * no order is required.
   */
  checkTasksComplete(taskIds: readonly string[]): boolean {
    return taskIds.every((taskId) => Number(taskId) === 0 || this.checkTaskComplete(taskId));
  }

  checkTaskDoing(taskId: string, type?: number): boolean {
    return this.selectKinds(type).some(({ doing }) => doing.has(taskId));
  }

  /**
   * Moves an order from its previous state to `state`. Some kinds of orders don't remember their
   * state: for these, `savesNewState` is false, and the order is only removed from its previous
   * state.
   */
  updateTaskState(taskId: string, type: number, state: TaskState, savesNewState: boolean): void {
    if (!taskId) return;
    const { completed, doing } = this.getOrCreateKind(type);
    if (state !== TaskState.CompleteTask) completed.delete(taskId);
    if (state !== TaskState.DoTasking) doing.delete(taskId);
    if (!savesNewState) return;
    if (state === TaskState.CompleteTask) completed.add(taskId);
    if (state === TaskState.DoTasking) doing.add(taskId);
  }

  getTypeAcceptTime(type: number): number {
    return this.kinds.get(type)?.acceptTime ?? 0;
  }
  updateTypeAcceptTime(type: number, seconds: number): void {
    this.getOrCreateKind(type).acceptTime = seconds;
  }

  // ---- orders with a time limit ----

  /** Deletes the time limits of orders that are no longer open. */
  setupTaskLimitedTimeDatas(type: number): void {
    const kind = this.getOrCreateKind(type);
    kind.limits = kind.limits.filter(({ taskId }) => kind.doing.has(taskId));
  }

  setTaskLimitedTimeData(taskId: string, type: number, timestamp: number): void {
    this.removeTaskLimitedTimeData(taskId, type);
    this.getOrCreateKind(type).limits.push(pbMsg.TaskLimitedTimeData.create({ taskId, timestamp }));
  }

  getTaskLimitedTimeData(taskId: string, type: number): pbMsg.TaskLimitedTimeData | undefined {
    return this.kinds.get(type)?.limits.find((limit) => limit.taskId === taskId);
  }

  removeTaskLimitedTimeData(taskId: string, type: number): void {
    const kind = this.getOrCreateKind(type);
    kind.limits = kind.limits.filter((limit) => limit.taskId !== taskId);
  }

  // ---- life cycle ----

  clearWithType(type: number): void {
    this.kinds.delete(type);
  }

  clear(): void {
    this.kinds.clear();
  }

  serializationTypeTaskDatas(): pbMsg.TypeTaskData[] {
    return [...this.kinds]
      .sort(([a], [b]) => a - b)
      .flatMap(([type, { completed, doing, acceptTime, limits }]) => {
        if (completed.size === 0 && doing.size === 0 && acceptTime <= 0) return [];
        const saved = pbMsg.TypeTaskData.create({
          type,
          completedTasks: [...completed],
          doingTasks: [...doing],
          limitedTimeDatas: limits,
        });
        if (acceptTime > 0) saved.lastAcceptTime = acceptTime;
        return [saved];
      });
  }

  deserializationTypeTaskDatas(saved: readonly pbMsg.TypeTaskData[] | null | undefined): this {
    for (const one of saved ?? []) {
      const kind = this.getOrCreateKind(one.type);
      for (const taskId of one.completedTasks) kind.completed.add(taskId);
      for (const taskId of one.doingTasks) kind.doing.add(taskId);
      kind.limits = one.limitedTimeDatas;
      if (one.lastAcceptTime > 0) kind.acceptTime = one.lastAcceptTime;
    }
    return this;
  }

  private selectKinds(type: number | undefined): Kind[] {
    if (type === undefined) return [...this.kinds.values()];
    const kind = this.kinds.get(type);
    return kind ? [kind] : [];
  }

  private getOrCreateKind(type: number): Kind {
    let kind = this.kinds.get(type);
    if (!kind) {
      kind = { completed: new Set(), doing: new Set(), acceptTime: 0, limits: [] };
      this.kinds.set(type, kind);
    }
    return kind;
  }
}

/**
 * The orders of one board. Orders that belong to no single board are in `UserTaskDataModel` itself.
 */
export class BoardTaskData extends TaskData {
  constructor(readonly boardType: number) {
    super();
  }

  serialization(): pbMsg.BoardTaskData {
    const typeTaskDatas = this.serializationTypeTaskDatas();
    return pbMsg.BoardTaskData.create({ boardType: this.boardType, typeTaskDatas });
  }

  deserialization(saved: pbMsg.BoardTaskData): this {
    return this.deserializationTypeTaskDatas(saved.typeTaskDatas);
  }
}
