import { TaskType } from './task-interface';

/** What happens after an order of one type was delivered. */
export interface DeliveryFlow {
  /** The types of orders that may open next. */
  readonly next: 'all kinds' | 'own kind' | 'none';
  /**
   * Whether orders of this type may also open whenever their board opens, and from time to time
   * while it is open.
   */
  readonly opensAutomatically: boolean;
}

const standard: DeliveryFlow = { next: 'all kinds', opensAutomatically: true };

const special: Partial<Record<TaskType, DeliveryFlow>> = {
  [TaskType.RosePassTask]: { next: 'own kind', opensAutomatically: false },
  [TaskType.CupLimitTask]: { next: 'none', opensAutomatically: false },
  [TaskType.WorkshopTask]: { next: 'own kind', opensAutomatically: true },
};

export const deliveryFlowOf = (type: TaskType): DeliveryFlow => special[type] ?? standard;
