import { TaskType } from './task-interface';

/** What happens to an order of a kind after its items are taken and its rewards are paid. */
export interface DeliveryFlow {
  /** The chains that its row names leave the game. */
  readonly retiresChains: boolean;
  /** Whose handlers are asked for the next orders. */
  readonly next: 'all kinds' | 'own kind' | 'none';
  /** The kind is asked for orders whenever its board opens, and now and then while it is open. */
  readonly opensWithBoard: boolean;
}

const standard: DeliveryFlow = {
  retiresChains: true,
  next: 'all kinds',
  opensWithBoard: true,
};

const special: Partial<Record<TaskType, DeliveryFlow>> = {
  [TaskType.RosePassTask]: { retiresChains: false, next: 'own kind', opensWithBoard: false },
  [TaskType.CupLimitTask]: { ...standard, next: 'none', opensWithBoard: false },
  [TaskType.WorkshopTask]: { ...standard, retiresChains: false, next: 'own kind' },
};

export const flowOf = (type: TaskType): DeliveryFlow => special[type] ?? standard;
