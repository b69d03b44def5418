import { BoardType } from '../../board/model/game-board-define';
import { MainCardBoxTaskModel } from '../../config/models';
import { groupBy } from '../../core/collections';
import { TaskState } from '../../tasks/task-interface';
import { CardController } from '../model/card-controller';
import { CardTaskHandler } from './card-task-handler';
import { MainCardTask } from './card-tasks';

/** Keeps one order of each group open; the next is another of the same group. */
export class MainCardTaskHandler extends CardTaskHandler<MainCardTask> {
  private groups: (readonly MainCardTask[])[] = [];

  override initTasks(): void {
    for (const row of MainCardBoxTaskModel.modelsArray) {
      if (row.taskType === this.taskType) this.registerTask(new MainCardTask(row));
    }
    const grouped = this.getAllTasks().filter(({ groupId }) => groupId > 0);
    this.groups = [...groupBy(grouped, ({ groupId }) => groupId).values()];
  }

  override isTaskValid(board: BoardType): boolean {
    return board === BoardType.MAIN && CardController.instance.levelOk;
  }

  override maxAcceptCount(): number {
    return this.groups.length;
  }

  protected override openTasks(): MainCardTask[] {
    return this.groups
      .filter((group) => group.every(({ taskState }) => taskState !== TaskState.DoTasking))
      .flatMap((group) => this.openOneOf(group) ?? []);
  }
}
