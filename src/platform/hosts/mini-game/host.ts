import type { SealedData, ShareMessage } from '../../platform-base';
import type { Callbacks, HostCall } from '../host-call';
import type { VideoHost } from '../host-video-agent';
import type { LifeCycleHost } from '../life-cycle';

export interface SystemInfo {
  /** Operating system or program: "android", "ios", "mac", "devtools" and others. */
  readonly platform: string;
  readonly system: string;
  readonly model: string;
  readonly windowWidth: number;
  readonly windowHeight: number;
  /** Name of the app in which the game runs. Some hosts are part of several apps. */
  readonly appName?: string;
}

export interface HostSettings {
  readonly authSetting?: Readonly<Record<string, boolean | undefined>>;
  readonly subscriptionsSetting?: {
    readonly mainSwitch: boolean;
    readonly itemSettings?: Readonly<Record<string, string>>;
  };
}

/** What the hosts of WeChat, QQ and ByteDance have in common. */
export interface MiniGameHost extends LifeCycleHost, VideoHost {
  getSystemInfoSync(): SystemInfo;
  login: HostCall<object, { readonly code?: string; readonly errMsg?: string }>;
  getSetting: HostCall<{ withSubscriptions?: boolean }, HostSettings>;
  authorize: HostCall<{ scope: string }>;
  shareAppMessage: HostCall<ShareMessage>;
  vibrateShort: HostCall<{ type?: 'light' | 'medium' }>;
  setClipboardData: HostCall<{ data: string }>;
  getClipboardData: HostCall<object, { readonly data: string }>;
  downloadFile: HostCall<{ url: string; filePath?: string }, { readonly statusCode: number }>;
  saveImageToPhotosAlbum: HostCall<{ filePath: string }>;
  exitMiniProgram?: HostCall;
}

/**
 * Asks the player to accept notices. The result has an answer for each template id: "accept",
 * "reject", "ban" and others.
 */
export type SubscribeCall = HostCall<
  { tmplIds: readonly string[] },
  Readonly<Record<string, string>>
>;

/** Place of a button in the host's window, in points from the upper left corner. */
export interface ButtonBox {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** A button that the host draws over the game. The host also takes its taps. */
export interface HostButton {
  readonly style: ButtonBox;
  show(): void;
  hide(): void;
  destroy(): void;
}

export interface ButtonOptions {
  readonly type: 'text';
  readonly text: string;
  readonly style: ButtonBox;
  readonly [more: string]: unknown;
}

export interface UserInfo extends Partial<SealedData> {
  readonly rawData?: string;
}

/** What only the hosts of the two messengers, WeChat and QQ, have. */
export interface MessengerHost extends MiniGameHost {
  readonly env: { readonly USER_DATA_PATH: string };
  showShareMenu?: HostCall<{ menus: readonly string[] }>;
  onShareAppMessage?(answer: () => ShareMessage): void;
  createUserInfoButton(
    options: ButtonOptions,
  ): HostButton & { onTap(listener: (info: UserInfo) => void): void };
  openCustomerServiceConversation(
    options: Callbacks<unknown> & {
      readonly showMessageCard: boolean;
      readonly sessionFrom: string;
      readonly sendMessageTitle: string;
      readonly sendMessagePath: string;
      readonly sendMessageImg: string;
    },
  ): void;
  restartMiniProgram?: HostCall;
}
