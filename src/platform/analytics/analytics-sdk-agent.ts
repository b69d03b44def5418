import { SDKAgent } from '../sdk-agent';
import type { AnalyticsChannel } from '../sdk-info';

export type AnalyticsValue = string | number | boolean;

/** An event of the game, in the form that the agents get. */
export interface AnalyticsReport {
  /**
   * Name of the event, written like "level_up". Agents recognise events by this name and not by a
   * member of `AnalyticsSpot`, because lower layers can't import that enum and report their events
   * as text.
   */
  readonly name: string;
  readonly parameters: Readonly<Record<string, AnalyticsValue>>;
}

/** Reports events to one analytics service. Events that the service doesn't need are left out. */
export abstract class AnalyticsSDKAgent extends SDKAgent<AnalyticsChannel> {
  abstract track(report: AnalyticsReport): void;
  /** Adds a parameter to all later events. */
  setCommonParameters(_key: string, _value: AnalyticsValue): void {}
  /** Stores something about the player that never changes. Only the first value counts. */
  userSetOnce(_key: string, _value: AnalyticsValue): void {}
  onDestroy(): void {}
}
