import { GameUtils } from '../../core/game-utils';
import { callSafely, createRegistered } from '../../engine';
import type { AccountInfo } from '../sdk-agent';
import { AnalyticsChannel, type SDKParameter } from '../sdk-info';
import type { AnalyticsReport, AnalyticsSDKAgent, AnalyticsValue } from './analytics-sdk-agent';
import { AnalyticsSpot } from './analytics-spot';
import './analytics-ta-sdk-agent';

type AgentCall = (agent: AnalyticsSDKAgent) => void;

/** The start sends a dozen before it asks for consent, and goes no further without. */
const MAX_WAITING = 200;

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
  private hasConsent = (): boolean => true;
  /** What the agents are to be told once the player has agreed to the terms. */
  private readonly waitingCalls: AgentCall[] = [];

  /**
   * A channel whose agent is not part of the build is left out. Services report by themselves once
   * they are started, so that waits for consent too. A start that is tried again keeps its agents.
   */
  setup(infos: readonly SDKParameter<AnalyticsChannel>[], hasConsent = () => true): void {
    if (this.agents.length > 0) return;
    this.agents = infos.flatMap((info) => {
      const name = `Analytics${AnalyticsChannel[info.channel]}SDKAgent`;
      const agent = createRegistered<AnalyticsSDKAgent>(name);
      return agent ? Object.assign(agent, { info }) : [];
    });
    this.hasConsent = hasConsent;
    this.callAgents((agent) => agent.init(agent.info));
  }

  setUserId(uid: string, info: AccountInfo): void {
    this.userId = uid;
    this.callAgents((agent) => agent.setUserId(uid, info));
  }

  setCommonParameters(key: string, value: AnalyticsValue): void {
    this.callAgents((agent) => agent.setCommonParameters(key, value));
  }

  userSetOnce(key: string, value: AnalyticsValue): void {
    this.callAgents((agent) => agent.userSetOnce(key, value));
  }

  /** Adds what the getter returns to every event, also over a parameter of the same name. */
  setCommonParameterGetter(key: string, getter: () => AnalyticsValue | undefined): void {
    this.commonParamGetters.set(key, getter);
  }

  /** Agents, checks and getters belong to the game that added them, and end with it. */
  reset(): void {
    for (const agent of this.agents) agent.onDestroy();
    this.agents = [];
    this.waitingCalls.length = 0;
    this.hasConsent = () => true;
    this.userId = '';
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
    const report: AnalyticsReport = { name, parameters };
    this.callAgents((agent) => {
      if (agent.info.channel & mask) agent.track(report);
    });
  }

  /** A service that fails costs neither the game nor the others anything. */
  private callAgents(latest: AgentCall): void {
    if (this.waitingCalls.length < MAX_WAITING) this.waitingCalls.push(latest);
    if (!this.hasConsent()) return;
    for (const call of this.waitingCalls.splice(0)) {
      for (const agent of this.agents) callSafely('An analytics agent', () => call(agent));
    }
  }
}
