import { slot } from '../core/port';
import { MainTaskHandler } from './main-task-handler';
import { SmartTaskHandler } from './smart-task-handler';
import type { AllTasks, TaskHandler } from './task-handler';
import { TaskType } from './task-interface';

type HandlerClass = new (type: TaskType, taskManager: AllTasks) => TaskHandler;

/** The class that manages each type of orders. Live events add theirs before the game starts. */
export const taskHandlers = slot<Partial<Record<TaskType, HandlerClass>>>('taskHandlers', {
  [TaskType.MainTask]: MainTaskHandler,
  [TaskType.SublineTask]: MainTaskHandler,
  [TaskType.RandomLowlyTask]: MainTaskHandler,
  [TaskType.SmartTask]: SmartTaskHandler,
});
