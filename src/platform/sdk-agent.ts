import type { SDKParameter } from './sdk-info';

/** How analytics and channels know a player besides the game's own id. */
export interface AccountInfo {
  readonly openId?: string;
  readonly unionId?: string;
  /** Where the player came from. */
  readonly channel?: string;
}

/** The game's side of one outside service; it lives for the whole run. */
export abstract class SDKAgent<Channel> {
  info!: SDKParameter<Channel>;
  /** Tells the player something that ends the game. */
  sdkCallMsg: (text: string) => void = () => {};

  init(info: SDKParameter<Channel>): void {
    this.info = info;
    this.onInit(info);
  }

  protected onInit(_info: SDKParameter<Channel>): void {}
  setUserId(_uid: string, _info: AccountInfo): void {}
}
