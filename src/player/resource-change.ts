import type { Point } from '../engine';
import type { GetType, ResourceType } from './resource-type';

/** How a gain is recorded and shown. */
export interface ResourceOptions {
  readonly getType?: GetType;
  /** What was paid for it. Nothing reads it here. */
  readonly price?: number;
  readonly isNotShowAnimation?: boolean;
  /** Where icons begin to fly, in the world. */
  readonly startWorldPoint?: Point;
  readonly trageWorldPoint?: Point;
  /** Seconds until they do: something else is seen first. */
  readonly animationDelay?: number;
  /** The caller saves. */
  readonly isNotSaveData?: boolean;
  readonly isRealNumber?: boolean;
}

/** The argument of `EventName.UP_RES`. */
export interface UpResModel {
  readonly resourceType: ResourceType;
  /** Below 0 when something was spent. */
  readonly addValue: number;
  readonly isNotShowAnimation: boolean;
  readonly animationPoint: Point;
  readonly targetWorldPoint?: Point;
  readonly animationDelay?: number;
  readonly isNotSaveData?: boolean;
  readonly isRealNumber?: boolean;
}

declare module '../core/event-name' {
  interface EventPayloads {
    [EventName.UP_RES]: [change: UpResModel];
  }
}
