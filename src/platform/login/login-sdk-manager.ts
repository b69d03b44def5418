import { Logger } from '../../core/logger';
import { createRegistered } from '../../engine';
import type { AccountInfo } from '../sdk-agent';
import { LoginChannel, type SDKParameter } from '../sdk-info';
import type { LoginSDKAgent } from './login-agent';
import './login-default-sdk-agent';

/** The ways in which players of this build can log in. */
export class LoginSDKManager {
  readonly agents = new Map<LoginChannel, LoginSDKAgent>();
  /** Shows what a channel has to say before it ends the game. */
  sdkCallMsg: ((text: string) => void) | null = null;

  setup(infos: readonly SDKParameter<LoginChannel>[]): void {
    this.agents.clear();
    for (const info of infos) {
      const name = `Login${LoginChannel[info.channel]}SDKAgent`;
      const agent = createRegistered<LoginSDKAgent>(name);
      if (!agent) {
        Logger.error(`There is no login agent "${name}".`);
        continue;
      }
      agent.sdkCallMsg = (text) => this.sdkCallMsg?.(text);
      agent.init(info);
      this.agents.set(info.channel, agent);
    }
  }

  /** The one that logs in without being chosen. */
  anyAgent(): LoginSDKAgent | null {
    return this.agents.values().next().value ?? null;
  }

  getAgent(channel: LoginChannel): LoginSDKAgent | null {
    return this.agents.get(channel) ?? null;
  }

  /** The login goes through an SDK that stands for many Android stores, and asks for no terms itself. */
  getIsNativeAggreg(): boolean {
    return this.agents.has(LoginChannel.QuickGame) || this.agents.has(LoginChannel.Qh);
  }

  setUserId(uid: string, info: AccountInfo): void {
    for (const agent of this.agents.values()) agent.setUserId(uid, info);
  }
}
