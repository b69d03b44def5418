import type { Point } from '../engine';
import type { GetType, ResourceType } from './resource-type';

/** How a gain is recorded and shown. */
export interface ResourceOptions {
  readonly getType?: GetType;
  /** The price that was paid. This layer ignores it. */
  readonly price?: number;
  readonly isNotShowAnimation?: boolean;
  /** Where the icons start to fly, in world coordinates. */
  readonly startWorldPoint?: Point;
  readonly trageWorldPoint?: Point;
  /** Seconds until the icons start to fly, because something else is shown first. */
  readonly animationDelay?: number;
  /** Whether the caller saves the record itself. */
  readonly isNotSaveData?: boolean;
  readonly isRealNumber?: boolean;
}

/** The argument that listeners of `EventName.UP_RES` get. */
export interface UpResModel {
  readonly resourceType: ResourceType;
  /** Negative if the resource was spent. */
  readonly addValue: number;
  readonly isNotShowAnimation: boolean;
  readonly animationPoint: Point;
  readonly targetWorldPoint?: Point;
  readonly animationDelay?: number;
  readonly isNotSaveData?: boolean;
  readonly isRealNumber?: boolean;
  /** Whether this is energy that has recovered with time. */
  readonly hasRecovered?: boolean;
}

declare module '../core/event-name' {
  interface EventPayloads {
    [EventName.UP_RES]: [change: UpResModel];
  }
}
