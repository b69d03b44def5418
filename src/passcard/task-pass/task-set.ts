import { MainBpTaskModel } from '../../config/models';
import { pick } from '../../core/collections';
import { TaskDetailType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';
import { TaskType } from './task-type';

export interface DailyTask {
  readonly row: pbMsg.MainBpTask;
  /** The task's progress, in the player's record. */
  readonly entry: pbMsg.BpTaskData;
}

const { POWER, STAR, OREDER, DIAMOND } = TaskDetailType;
const KINDS_PER_DAY = 3;
const GOALS_PER_KIND = 3;

/**
 * Picks the tasks of a day: the normal ones, the fixed one and the high-level one. For each kind,
 * it takes the last rows of the table that the pass level allows. A kind without such a row is left
 * out.
 */
export function pickDailyTasks(passLevel: number): pbMsg.MainBpTask[] {
  const fromLast = [...MainBpTaskModel.modelsArray].reverse();
  const details = pick([POWER, STAR, OREDER, DIAMOND], KINDS_PER_DAY).sort((a, b) => b - a);
  const normal = details.flatMap((detail) =>
    fromLast
      .filter((row) => row.taskType === TaskType.NORMAL && row.taskDetail === detail)
      .filter((row) => passLevel >= row.taskLevel)
      .slice(0, GOALS_PER_KIND),
  );
  const others = [TaskType.FIXED, TaskType.HIGHLEVEL].flatMap(
    (type) => fromLast.find((row) => row.taskType === type && passLevel > row.taskLevel) ?? [],
  );
  return [...normal, ...others];
}
