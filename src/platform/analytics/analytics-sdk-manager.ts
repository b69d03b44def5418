import { GameUtils } from '../../core/game-utils';
import { createNamed, guarded } from '../../engine';
import type { AccountInfo } from '../sdk-agent';
import { AnalyticsChannel, type SDKParameter } from '../sdk-info';
import type { AnalyticsReport, AnalyticsSDKAgent, AnalyticsValue } from './analytics-sdk-agent';
import { AnalyticsSpot } from './analytics-spot';
import './analytics-ta-sdk-agent';

/** What happened, while its parameters are put together. */
export interface AnalyticsEvent {
  parameter(key: string, value: AnalyticsValue): AnalyticsEvent;
  /** Sends it, to some of the channels only if wanted. */
  flush(mask?: number): void;
}

/**
 * Tells all analytics services of the build what happens in the game:
 *
 *     AnalyticsSDKManager.instance.trackEvent('open_chest').parameter('level', 3).flush();
 */
export class AnalyticsSDKManager {
  static readonly instance = new AnalyticsSDKManager();

  agents: readonly AnalyticsSDKAgent[] = [];
  /** An event goes out when all of them allow it. */
  readonly needTrackCheckers: ((name: string) => boolean)[] = [];
  private userId = '';
  private readonly commonParamGetters = new Map<string, () => AnalyticsValue | undefined>();

  /** A channel whose agent is not part of the build is left out. */
  setup(infos: readonly SDKParameter<AnalyticsChannel>[]): void {
    this.agents = infos.flatMap((info) => {
      const name = `Analytics${AnalyticsChannel[info.channel]}SDKAgent`;
      const agent = createNamed<AnalyticsSDKAgent>(name);
      agent?.init(info);
      return agent ?? [];
    });
  }

  setUserId(uid: string, info: AccountInfo): void {
    this.userId = uid;
    this.tell((agent) => agent.setUserId(uid, info));
  }

  setCommonParameters(key: string, value: AnalyticsValue): void {
    this.tell((agent) => agent.setCommonParameters(key, value));
  }

  userSetOnce(key: string, value: AnalyticsValue): void {
    this.tell((agent) => agent.userSetOnce(key, value));
  }

  /** Adds what the getter returns to every event, also over a parameter of the same name. */
  setCommonParameterGetter(key: string, getter: () => AnalyticsValue | undefined): void {
    this.commonParamGetters.set(key, getter);
  }

  /** Checks and getters read the game that added them, and end with it. */
  forgetGame(): void {
    this.needTrackCheckers.length = 0;
    this.commonParamGetters.clear();
  }

  trackEvent(event: AnalyticsSpot | string): AnalyticsEvent {
    const parameters: Record<string, AnalyticsValue> = {};
    const building: AnalyticsEvent = {
      parameter: (key, value) => {
        parameters[key] = value;
        return building;
      },
      flush: (mask = AnalyticsChannel.All) => this.send(event, parameters, mask),
    };
    return building;
  }

  private send(
    event: AnalyticsSpot | string,
    parameters: Record<string, AnalyticsValue>,
    mask: number,
  ): void {
    const name = GameUtils.camelCaseToUnderScore(
      typeof event === 'string' ? event : (AnalyticsSpot[event] ?? ''),
    );
    if (!event || !this.needTrackCheckers.every((allows) => allows(name))) return;
    parameters.userId = this.userId;
    for (const [key, getter] of this.commonParamGetters) {
      const value = getter();
      if (value !== undefined) parameters[key] = value;
    }
    const report: AnalyticsReport = { event, name, parameters };
    this.tell((agent) => {
      if (agent.info.channel & mask) agent.track(report);
    });
  }

  /** A service that fails costs neither the game nor the others anything. */
  private tell(call: (agent: AnalyticsSDKAgent) => void): void {
    for (const agent of this.agents) guarded('An analytics agent', () => call(agent));
  }
}
