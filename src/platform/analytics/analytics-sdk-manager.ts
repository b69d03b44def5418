import { GameUtils } from '../../core/game-utils';
import { callSafely, createRegistered } from '../../engine';
import type { AccountInfo } from '../sdk-agent';
import { AnalyticsChannel, type SDKParameter } from '../sdk-info';
import type { AnalyticsReport, AnalyticsSDKAgent, AnalyticsValue } from './analytics-sdk-agent';
import { AnalyticsSpot } from './analytics-spot';
import './analytics-ta-sdk-agent';

type AgentCall = (agent: AnalyticsSDKAgent) => void;

/**
 * Maximum number of calls that wait for the player's consent to the terms. The game makes only
 * about a dozen before it asks, and doesn't start without consent.
 */
const MAX_WAITING = 200;

/** An event whose parameters are being put together. */
export interface AnalyticsEventBuilder {
  parameter(key: string, value: AnalyticsValue): AnalyticsEventBuilder;
  /** Sends the event. `mask` limits it to some of the channels. */
  flush(mask?: number): void;
}

/**
 * Reports events of the game to all analytics services of the build:
 *
 *     AnalyticsSDKManager.instance.trackEvent('open_chest').parameter('level', 3).flush();
 */
export class AnalyticsSDKManager {
  static readonly instance = new AnalyticsSDKManager();

  agents: readonly AnalyticsSDKAgent[] = [];
  /** Checks that can stop an event. It is sent only if all of them return true for its name. */
  readonly needTrackCheckers: ((name: string) => boolean)[] = [];
  private userId = '';
  private readonly commonParamGetters = new Map<string, () => AnalyticsValue | undefined>();
  private hasConsent = (): boolean => true;
  /** Calls of the agents that wait until the player has agreed to the terms. */
  private readonly waitingCalls: AgentCall[] = [];

  /**
   * Creates the agents for the build's analytics services, except for those whose agent isn't part
   * of the build. The services start only after the player's consent, because from then on they
   * send reports by themselves. Does nothing if the agents exist already, for example when the
   * game's start is tried again.
   */
  setup(infos: readonly SDKParameter<AnalyticsChannel>[], hasConsent = () => true): void {
    if (this.agents.length > 0) return;
    this.agents = infos.flatMap((info) => {
      const name = `Analytics${AnalyticsChannel[info.channel]}SDKAgent`;
      const agent = createRegistered<AnalyticsSDKAgent>(name);
      return agent ? Object.assign(agent, { info }) : [];
    });
    this.hasConsent = hasConsent;
    this.callAgentsAfterConsent((agent) => agent.init(agent.info));
  }

  setUserId(uid: string, info: AccountInfo): void {
    this.userId = uid;
    this.callAgentsAfterConsent((agent) => agent.setUserId(uid, info));
  }

  setCommonParameters(key: string, value: AnalyticsValue): void {
    this.callAgentsAfterConsent((agent) => agent.setCommonParameters(key, value));
  }

  userSetOnce(key: string, value: AnalyticsValue): void {
    this.callAgentsAfterConsent((agent) => agent.userSetOnce(key, value));
  }

  /**
   * Adds the getter's value to every event. If the event has a parameter with the same name, the
   * getter's value replaces it.
   */
  setCommonParameterGetter(key: string, getter: () => AnalyticsValue | undefined): void {
    this.commonParamGetters.set(key, getter);
  }

  /**
   * Called when the game ends. Ends the agents, and removes everything that features have
   * registered here, because the next game in the same process registers it again.
   */
  shutDown(): void {
    for (const agent of this.agents) agent.onDestroy();
    this.agents = [];
    this.waitingCalls.length = 0;
    this.hasConsent = () => true;
    this.userId = '';
    this.needTrackCheckers.length = 0;
    this.commonParamGetters.clear();
  }

  trackEvent(event: AnalyticsSpot | string): AnalyticsEventBuilder {
    const parameters: Record<string, AnalyticsValue> = {};
    const building: AnalyticsEventBuilder = {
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
    this.callAgentsAfterConsent((agent) => {
      if (agent.info.channel & mask) agent.track(report);
    });
  }

  /**
   * Calls all agents as soon as the player has agreed to the terms. If one service fails, the game
   * and the other services aren't affected.
   */
  private callAgentsAfterConsent(call: AgentCall): void {
    if (this.waitingCalls.length < MAX_WAITING) this.waitingCalls.push(call);
    if (!this.hasConsent()) return;
    for (const waiting of this.waitingCalls.splice(0)) {
      for (const agent of this.agents) callSafely('An analytics agent', () => waiting(agent));
    }
  }
}
