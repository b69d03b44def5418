import type { ClubDataType, SealedData } from '../../platform-base';
import { type HostCall, requireHostGlobal } from '../host-call';
import type { ButtonOptions, HostButton, MessengerHost, SubscribeCall } from '../mini-game/host';

export interface WechatHost extends MessengerHost {
  /** Tops up the player's balance in this game. */
  requestMidasPayment: HostCall<{
    mode: 'game';
    currencyType: 'CNY';
    offerId: string;
    buyQuantity: number;
  }>;
  requestSubscribeMessage: SubscribeCall;
  createGameClubButton?(options: ButtonOptions): HostButton;
  getGameClubData?: HostCall<{ dataTypeList: readonly ClubDataType[] }, SealedData>;
  getStorageSync(key: string): unknown;
  /**
   * Function of a publisher's script that runs before the game. The game calls it to let the script
   * know that the game begins.
   */
  host_entry?(): void;
}

export const wx = (): WechatHost => requireHostGlobal('wx');
