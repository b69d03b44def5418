import { TaskType } from '../../src/passcard/task-pass/task-type';
import { TaskDetailType } from '../../src/player/resource-type';
import { itemIdOf } from './chain';
import { dessert, flower, fruit } from './main-chains';
import type { Tables } from './rows';

const { POWER, STAR, OREDER, DIAMOND, MERGEOBJ, MERGECOUNT } = TaskDetailType;

/** The pass levels from which the goals are higher. */
const stages = [0, 10, 20];

/**
 * Pass points for the first, second and third goal. Together with the other tasks, a day gives
 * about 350 points.
 */
const bonuses = [20, 30, 50];

/**
 * Three goals for each entry of `stages`. The first goal takes one sitting, the last about five.
 */
// biome-ignore format: a table
const goals = [
  [POWER,   [[50, 150, 300], [60, 180, 360], [80, 200, 420]]],
  [STAR,    [[40, 120, 240], [50, 150, 280], [60, 160, 320]]],
  [OREDER,  [[2, 4, 7],      [2, 5, 8],      [3, 6, 9]]],
  [DIAMOND, [[5, 10, 20],    [10, 20, 30],   [10, 20, 40]]],
] as const;

const normal = goals.flatMap(([taskDetail, byStage]) =>
  byStage.flatMap((three, stage) =>
    three.map((taskGoal, step) => ({
      taskType: TaskType.NORMAL,
      taskDetail,
      taskGoal,
      taskBonus: bonuses[step],
      taskLevel: stages[stage],
    })),
  ),
);

const highLevel = stages.map((taskLevel, stage) => ({
  taskType: TaskType.HIGHLEVEL,
  taskDetail: MERGECOUNT,
  taskGoal: 60 + 20 * stage,
  taskBonus: 60,
  taskLevel,
}));

/**
 * Tasks that are replaced at random when they are finished, so they need only items that all
 * players make. The last task in this list is the first one of each day.
 */
const fixed = [
  { taskDetail: MERGEOBJ, taskGoal: 6, taskBonus: 15, taskNeedItem: itemIdOf(flower, 3) },
  { taskDetail: MERGEOBJ, taskGoal: 5, taskBonus: 15, taskNeedItem: itemIdOf(fruit, 3) },
  { taskDetail: MERGEOBJ, taskGoal: 5, taskBonus: 15, taskNeedItem: itemIdOf(dessert, 3) },
  { taskDetail: MERGECOUNT, taskGoal: 120, taskBonus: 25 },
  { taskDetail: MERGECOUNT, taskGoal: 80, taskBonus: 15 },
  { taskDetail: MERGECOUNT, taskGoal: 50, taskBonus: 10 },
].map((row) => ({ taskType: TaskType.FIXED, ...row }));

/**
 * Add new rows at the end: the ids follow the order of the rows, and saved records refer to the
 * tasks of a day by their ids.
 */
export const taskPass = {
  mainBpTasks: [...normal, ...highLevel, ...fixed].map((row, index) => ({
    id: String(1800001 + index),
    ...row,
  })),
  mainBpNames: [{ id: '1890001', bpName: 'pass_daily' }],
} satisfies Tables;
