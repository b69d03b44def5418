import { GameUtils } from '../../core/game-utils';
import { host, random } from '../../engine';
import { tryOrNull } from '../hosts/host-call';
import {
  type ChannelHost,
  type Fields,
  findHost,
  type HostSystem,
  type Query,
} from './channel-host';
import { encrypt } from './cipher';
import { ChannelError, ChannelErrorCode, createRefusal, SESSION_ENDED } from './errors';
import { ChannelLog, type LogLevel, toRedactedText } from './log';
import { ChannelStorage } from './storage';

export const SDK_VERSION = '1.0.0';
/** Seconds that the platform service has for a reply. */
const REQUEST_TIMEOUT = 15;

export interface Settings {
  env: string;
  gameId: string;
  gameVersion: string;
  /**
   * Whether the handler of `onOrderNotifySuccess` is also called for orders that are paid, but not
   * yet known to the game's server.
   */
  orderWatchPaid: boolean;
  isDebug: boolean;
  /** Base address of the platform service. */
  serviceUrl: string;
  /** Key that decrypts the archive key, which comes with each login. */
  archiveKey: string;
}

export interface SystemInfo extends Omit<HostSystem, 'SDKVersion' | 'host'> {
  readonly networkType?: string;
  readonly wxSDKVersion?: string;
  readonly appId?: string;
}

export interface LaunchInfo {
  readonly scene: string;
  readonly query: Query;
  readonly referrerInfo?: object;
  readonly chatType?: number;
}

/** The player who is logged in, with the settings that the service has sent for them. */
export interface Session {
  readonly userToken: string;
  readonly userId: string;
  readonly openId: string;
  readonly unionId: string;
  readonly platUserId: string;
  nickName: string;
  avatarUrl: string;
  /**
   * Added to everything that the player shares, so that the service knows who has brought a new
   * player.
   */
  readonly shareQuery: string;
  readonly sharePlanNames: readonly string[];
  readonly ugcCreatorTrackId: string;
  readonly ugcCreatorChCode: string;
  readonly userTags: readonly string[];
  readonly aesKey: string;
}

export interface GameRole {
  readonly serverId?: string;
  readonly roleId?: string;
  readonly name?: string;
  readonly avatar?: string;
  readonly level?: number;
}

/**
 * State that all parts of the SDK share, and their access to the host and to the platform service.
 */
export class Context {
  readonly log = new ChannelLog();
  readonly storage = new ChannelStorage(() => this.host);
  readonly settings: Settings = {
    env: 'prod',
    gameId: '',
    gameVersion: '',
    orderWatchPaid: false,
    isDebug: false,
    serviceUrl: '',
    archiveKey: '',
  };
  initialed = false;
  systemInfo: SystemInfo = {};
  launchInfo: LaunchInfo = { scene: '', query: {} };
  /** Code of the channel by which the player came to the game. */
  chCode = '';
  session: Session | null = null;
  role: GameRole = {};
  videoAdUnitId = '';
  videoAdStrategyUnitId = '';

  get host(): ChannelHost | undefined {
    return findHost().api;
  }

  get sdkPlatform() {
    return findHost().platform;
  }

  /**
   * Returns a debug switch from the launch query. In release builds it returns none, because
   * anybody can write a link.
   */
  getDebugSwitch(name: string): string | undefined {
    return GameUtils.isTest() ? this.launchInfo.query[name] : undefined;
  }

  requireLogin(): Session {
    if (!this.session) throw new ChannelError(ChannelErrorCode.UnLogin);
    return this.session;
  }

  hasUserTag(tag: string): boolean {
    return this.session?.userTags.includes(tag) ?? false;
  }

  /**
   * Returns the request fields that name a role in the game. Values that the caller leaves out are
   * taken from the current role.
   */
  roleFields({ serverId, roleId }: GameRole): Fields {
    return {
      game_server_id: serverId ?? this.role.serverId ?? '',
      game_role_id: roleId ?? this.role.roleId ?? '',
    };
  }

  encryptWithLoginKey(value: unknown): string {
    const { aesKey } = this.requireLogin();
    if (!aesKey) throw createRefusal('缺少存档密钥');
    return encrypt(JSON.stringify(value), aesKey, random.next);
  }

  /** Sends a request to the platform service. Resolves with the `data` of the reply. */
  async post<Reply = Fields>(
    path: string,
    data: Fields = {},
    { sendGenericData = true, sendSystemInfo = false } = {},
  ): Promise<Reply> {
    const body = {
      ...(sendGenericData && this.genericData()),
      ...(sendSystemInfo && { system_info: this.systemInfo }),
      ...data,
    };
    try {
      const { status, bytes } = await host().network.request({
        url: this.settings.serviceUrl + path,
        method: 'POST',
        form: { data: JSON.stringify(body) },
        timeout: REQUEST_TIMEOUT,
      });
      if (status !== 200) throw new ChannelError(status, '请求失败', path);
      const reply = JSON.parse(new TextDecoder().decode(bytes));
      if (reply.code === SESSION_ENDED) throw new ChannelError(ChannelErrorCode.UnLogin);
      if (reply.code !== 0) throw new ChannelError(reply.code, reply.msg);
      return reply.data ?? {};
    } catch (error) {
      throw ChannelError.from(error);
    }
  }

  sendLogLine(level: LogLevel, message: string, data?: unknown): void {
    const line = { level, message: toRedactedText([message]), data: toRedactedText([data ?? '']) };
    this.post('/plat/v1/log/track', line).catch(this.log.logAndIgnore('发送日志失败'));
  }

  toast(title: string, icon = 'none', duration = 2000): void {
    tryOrNull(() => this.host?.showToast?.({ title, icon, duration }));
  }

  showLoading(): void {
    tryOrNull(() => this.host?.showLoading?.({ title: 'loading', mask: true }));
  }

  hideLoading(): void {
    tryOrNull(() => this.host?.hideLoading?.());
  }

  private genericData(): Fields {
    return {
      env: this.settings.env,
      game_id: this.settings.gameId,
      game_version: this.settings.gameVersion,
      sdk_version: SDK_VERSION,
      sdk_platform: this.sdkPlatform,
      ch_code: this.chCode,
      scene: this.launchInfo.scene,
      user_token: this.session?.userToken,
    };
  }
}
