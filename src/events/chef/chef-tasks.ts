import { BoardType } from '../../board/model/game-board-define';
import { ItemHelper } from '../../board/model/item-helper';
import { ChefSmartTaskModel, ChefTaskModel } from '../../config/models';
import { MainTask, MainTaskHandler } from '../../tasks/main-task-handler';
import type { Makeable } from '../../tasks/makeable-items';
import { makeableByPlayer } from '../../tasks/player-items';
import { SmartTask, SmartTaskHandler } from '../../tasks/smart-task-handler';
import { TaskType } from '../../tasks/task-interface';
import { ChefController } from './chef-controller';
import { reportKitchenAnalytics } from './chef-pass';

const report = (task_id: string) => reportKitchenAnalytics('activity_task_finish', { task_id });

export class ChefTask extends MainTask {
  /** Kitchen orders never make a chain of items useless. Only orders of the main board do. */
  override get chainsRetiredByDelivery(): readonly string[] {
    return [];
  }

  override trackDelivery(): void {
    report(this.taskId);
  }

  protected override getDefaultScore(): number {
    return 100;
  }
}

export class ChefSmartTask extends SmartTask {
  override trackDelivery(): void {
    report(this.taskId);
  }
}

const isKitchen = (board: BoardType): boolean =>
  board === BoardType.CHEF && ChefController.instance.canPlay();

/**
 * Returns what the player can make in the kitchen. A dish counts if both ingredients of one of its
 * recipes can be made.
 */
export function makeableInKitchen(): Makeable {
  const makeable = makeableByPlayer(BoardType.CHEF);
  return {
    ownsOrCanProduce: (itemId) =>
      ItemHelper.getModelOnMenuById(itemId)?.some(
        ({ materialOne, materialTwo }) =>
          makeable.ownsOrCanProduce(materialOne) && makeable.ownsOrCanProduce(materialTwo),
      ) ?? makeable.ownsOrCanProduce(itemId),
  };
}

/** Orders for dishes: first a series through the whole menu, then groups that repeat for ever. */
export class ChefTaskHandler extends MainTaskHandler {
  override initTasks(): void {
    for (const row of ChefTaskModel.modelsArray) this.registerTask(new ChefTask(row));
  }

  override isTaskValid(board: BoardType): boolean {
    return isKitchen(board);
  }

  protected override makeableItems(): Makeable {
    return makeableInKitchen();
  }
}

/** Orders for plain ingredients, which the player can deliver while both machines are busy. */
export class ChefSmartTaskHandler extends SmartTaskHandler {
  protected override readonly board = BoardType.CHEF;
  protected override readonly unlockingKind = TaskType.ChefTask;

  override initTasks(): void {
    for (const row of ChefSmartTaskModel.modelsArray) this.registerTask(new ChefSmartTask(row));
  }

  override isTaskValid(board: BoardType): boolean {
    return isKitchen(board);
  }

  override maxAcceptCount(): number {
    return 1;
  }

  protected override makeableItems(): Makeable {
    return makeableInKitchen();
  }
}
