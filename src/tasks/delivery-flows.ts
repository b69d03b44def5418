import { TaskType } from './task-interface';

/** What happens to an order of a kind after its items are taken and its rewards are paid. */
export interface DeliveryFlow {
  /** Whose handlers are asked for the next orders. */
  readonly next: 'all kinds' | 'own kind' | 'none';
  /** The kind is asked for orders whenever its board opens, and now and then while it is open. */
  readonly opensWithBoard: boolean;
}

const standard: DeliveryFlow = { next: 'all kinds', opensWithBoard: true };

const special: Partial<Record<TaskType, DeliveryFlow>> = {
  [TaskType.RosePassTask]: { next: 'own kind', opensWithBoard: false },
  [TaskType.CupLimitTask]: { next: 'none', opensWithBoard: false },
  [TaskType.WorkshopTask]: { next: 'own kind', opensWithBoard: true },
};

export const deliveryFlowOf = (type: TaskType): DeliveryFlow => special[type] ?? standard;
