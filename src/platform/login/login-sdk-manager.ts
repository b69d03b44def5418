import { Logger } from '../../core/logger';
import { createRegistered } from '../../engine';
import type { AccountInfo } from '../sdk-agent';
import { LoginChannel, type SDKParameter } from '../sdk-info';
import type { LoginSDKAgent } from './login-agent';
import './login-default-sdk-agent';

/** Login agents of this build, one for each way to log in. */
export class LoginSDKManager {
  readonly agents = new Map<LoginChannel, LoginSDKAgent>();
  /** Shows a channel's message to the player, and then ends the game. */
  sdkCallMsg: ((text: string) => void) | null = null;

  setup(infos: readonly SDKParameter<LoginChannel>[]): void {
    this.agents.clear();
    for (const info of infos) {
      const name = `Login${LoginChannel[info.channel]}SDKAgent`;
      const agent = createRegistered<LoginSDKAgent>(name);
      if (!agent) {
        Logger.error(
          `The login agent "${name}" is not registered. Import its module in the platform's feature.`,
        );
        continue;
      }
      agent.sdkCallMsg = (text) => this.sdkCallMsg?.(text);
      agent.init(info);
      this.agents.set(info.channel, agent);
    }
  }

  /** Returns the first agent, which is used unless the player chooses another way to log in. */
  anyAgent(): LoginSDKAgent | null {
    return this.agents.values().next().value ?? null;
  }

  getAgent(channel: LoginChannel): LoginSDKAgent | null {
    return this.agents.get(channel) ?? null;
  }

  /**
   * Whether the login goes through an SDK that serves many Android stores. Such an SDK doesn't ask
   * the player to agree to terms.
   */
  getIsNativeAggreg(): boolean {
    return this.agents.has(LoginChannel.QuickGame) || this.agents.has(LoginChannel.Qh);
  }

  setUserId(uid: string, info: AccountInfo): void {
    for (const agent of this.agents.values()) agent.setUserId(uid, info);
  }
}
