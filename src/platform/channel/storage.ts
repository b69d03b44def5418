import type { ChannelHost, Fields, HostLaunch } from './channel-host';

/** Says who has shared the card or link by which the player came to the game. */
export interface InviteInfo {
  readonly inviteUser: string;
  readonly adunit?: string;
  readonly sceneID?: number;
}

export interface PromotedGame {
  readonly id: string;
  readonly game_id: string;
  readonly game_name: string;
  readonly game_icon: string;
  readonly tags?: string;
  readonly intro?: string;
  readonly app_id: string;
  readonly app_path?: string;
  readonly app_extra_data?: unknown;
}

/** Everything that the SDK stores on the device. Times are in milliseconds. */
interface Stored {
  'kvsdk:lastLoginUser': Fields;
  invite_info: InviteInfo;
  'kvsdk:hasRun': true;
  'kvsdk:firstLaunch': HostLaunch;
  'kvsdk:userInfoTime': number;
  'kvsdk:captureUntil': number;
  'kvsdk:fetchParameters': Fields;
  'kvsdk:crossClicks': readonly { readonly time: number; readonly id: string }[];
  [game: `kvsdk:crossGame:${string}`]: PromotedGame;
}

/** The host's key-value store. If it is full or forbidden, values get lost, but nothing fails. */
export class ChannelStorage {
  constructor(private readonly host: () => ChannelHost | undefined) {}

  read<Key extends keyof Stored>(key: Key): Stored[Key] | undefined {
    // Hosts return an empty text for a missing key.
    return (ignoreErrors(() => this.host()?.getStorageSync?.(key)) || undefined) as Stored[Key];
  }

  write<Key extends keyof Stored>(key: Key, value: Stored[Key]): void {
    ignoreErrors(() => this.host()?.setStorageSync?.(key, value));
  }

  remove(key: keyof Stored): void {
    ignoreErrors(() => this.host()?.removeStorageSync?.(key));
  }
}

function ignoreErrors<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch {
    return undefined;
  }
}
