import type { SDKParameter } from './sdk-info';

/**
 * Ids and origin of a player. Analytics and channels need them in addition to the game's own id.
 */
export interface AccountInfo {
  readonly openId?: string;
  readonly unionId?: string;
  /** Channel by which the player came to the game. */
  readonly channel?: string;
}

/** Connects the game with one outside service. An agent is used until the game ends. */
export abstract class SDKAgent<Channel> {
  info!: SDKParameter<Channel>;
  /** Shows the player a message, and then ends the game. */
  sdkCallMsg: (text: string) => void = () => {};

  init(info: SDKParameter<Channel>): void {
    this.info = info;
    this.onInit(info);
  }

  protected onInit(_info: SDKParameter<Channel>): void {}
  setUserId(_uid: string, _info: AccountInfo): void {}
}
