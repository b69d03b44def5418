import { SDKAgent } from '../sdk-agent';
import type { AnalyticsChannel } from '../sdk-info';

export type AnalyticsValue = string | number | boolean;

/** Something that happened in the game, on its way to the agents. */
export interface AnalyticsReport {
  /** In small letters, "level_up". Agents go by it, since the floors below can't name a member. */
  readonly name: string;
  readonly parameters: Readonly<Record<string, AnalyticsValue>>;
}

/** Tells one service what happens. One that has no use for an event leaves it out. */
export abstract class AnalyticsSDKAgent extends SDKAgent<AnalyticsChannel> {
  abstract track(report: AnalyticsReport): void;
  /** Goes with all later events. */
  setCommonParameters(_key: string, _value: AnalyticsValue): void {}
  /** Says something about the player that holds for good: the first value counts. */
  userSetOnce(_key: string, _value: AnalyticsValue): void {}
  onDestroy(): void {}
}
