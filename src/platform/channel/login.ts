/*
 * Takes a player from the host's login to a running session, then starts the work that depends on
 * it. The code from the host is exchanged at the service for a reply, which `readUser` turns into
 * the user that `login` returns and that the session is built from. The session must be in place
 * before the follow-ups start, because they and the services they call read it from the shared
 * `sdk`. Two timers run beside this: one fetches the configuration if no login comes, the other
 * refreshes the player's name and picture afterwards.
 */
import { DAY } from '../../core/calendar-time';
import { clock, random, timers } from '../../engine';
import { callHost, type Fields } from './channel-host';
import { decrypt } from './cipher';
import { type Context, SDK_VERSION, type Session } from './context';
import type { CrossPromotion } from './cross-promotion';
import { ChannelError, ChannelErrorCode } from './errors';
import type { LogCollector } from './log-collector';
import type { Profile } from './profile';
import type { Sharing } from './sharing';

/** These times are in seconds. */
const CONFIG_FETCH_DELAY = 60;
const PROFILE_REFRESH_DELAY = 60;
/**
 * Multiplied by a random number and added to the delay, so that devices don't all refresh equally
 * long after their login.
 */
const PROFILE_REFRESH_SPREAD = 30;
const PROFILE_REFRESH_INTERVAL = DAY;

export interface LoginOptions {
  /**
   * Sent as true only if it is exactly `true`, whereas the refresh below is on unless it is
   * exactly `false`.
   */
  readonly withDynamicConfig?: boolean;
  readonly autoRefreshUserInfo?: boolean;
}

interface LoginReply {
  readonly open_id: string;
  readonly user_id: string;
  readonly user_token: string;
  readonly ch_id: number;
  readonly ch_code: string;
  readonly plat_user_id: string;
  readonly game_id: string;
  readonly game_version: string;
  readonly union_id?: string;
  readonly nick_name?: string;
  readonly avatar_url?: string;
  readonly is_new?: boolean;
  readonly is_share?: boolean;
  readonly share_user_count?: number;
  readonly created_at?: number;
  readonly tags?: readonly string[];
  readonly dynamic_config?: unknown;
  readonly share_plan_names?: readonly string[];
  readonly share_query?: string;
  readonly ugc_creator_track_id?: string;
  readonly ugc_creator_ch_code?: string;
  readonly en_aes_key?: string;
  readonly collect_log?: boolean;
  readonly video_ad_unit_id?: string;
  readonly video_ad_strategy_unit_id?: string;
}

/**
 * Derived from `readUser`, so a field added there also appears in this type, in the session and in
 * the result of `login`.
 */
export type ChannelUser = ReturnType<typeof readUser>;

/**
 * Logs in at the host and then at the platform service, and does everything that depends on who the
 * player is.
 */
export class Login {
  private fetchTimer = 0;
  private refreshTimer = 0;

  constructor(
    private readonly sdk: Context,
    private readonly parts: {
      readonly profile: Profile;
      readonly sharing: Sharing;
      readonly cross: CrossPromotion;
      readonly collector: LogCollector;
    },
  ) {}

  /**
   * Fetches the configuration if nobody has logged in after a while. This way, the service also
   * hears of players who fail to log in, and can ask for the log of their device.
   */
  diagnoseMissingLoginLater(): void {
    const { collector } = this.parts;
    // `login` cancels this timer as soon as the host has returned a code, before it asks the
    // service.
    this.fetchTimer = timers.delay(CONFIG_FETCH_DELAY, () => {
      const parameters = this.sdk.storage.read('kvsdk:fetchParameters');
      // `action` comes after the spread, so it wins over an `action` among the stored parameters.
      this.fetchConfigAndCaptureLog({ ...parameters, action: 'un_login_fetch_dynamic' }).then(
        () => {
          // Capturing may have been started by this very reply or by an earlier run, whose end
          // time is kept in storage. Sending now saves waiting for the collector's next periodic
          // report.
          if (collector.isCapturing) collector.sendCollectedLines();
        },
        this.sdk.log.logAndIgnore('未登录获取动态配置失败'),
      );
    });
  }

  /**
   * Fetches the game's settings from the channel's service. Also starts to capture the log if the
   * service asks for that.
   */
  async fetchConfigAndCaptureLog(parameters: Fields = {}): Promise<Fields> {
    const reply = await this.sdk
      .post('/plat/v1/game/dynamic-config', parameters)
      .catch(this.sdk.log.logAndRethrow('获取动态配置失败'));
    if (reply.collect_log) this.parts.collector.startTimedCapture();
    return parseObject(reply.dynamic_config);
  }

  async login(options: LoginOptions = {}): Promise<ChannelUser> {
    const { sdk } = this;
    if (!sdk.host) throw new ChannelError(ChannelErrorCode.BasicSdkNotSupported);
    // The failure is both passed to `sendLogLine` and logged locally. `logAndRethrow` then throws,
    // so the code below runs only with a successful answer.
    const { code } = await callHost(sdk.host, 'login').catch((error: unknown) => {
      sdk.sendLogLine('error', 'sdk.login 返回失败', error);
      return sdk.log.logAndRethrow('sdk.login 返回失败!')(error);
    });
    timers.cancel(this.fetchTimer);
    const request = { code, with_dynamic_config: options.withDynamicConfig === true };
    const reply = await sdk
      .post<LoginReply>('/plat/v1/account/login', request, { sendSystemInfo: true })
      .catch(sdk.log.logAndRethrow('登录失败'));

    const user = readUser(reply);
    // This order matters: `startSession` fills in the game id and version that `rememberLogin`
    // stores, and it sets the session that `requireLogin` needs below.
    this.startSession(user, reply);
    this.rememberLogin(user);
    if (options.autoRefreshUserInfo !== false) this.refreshProfileLater();
    this.startLoginFollowUps(sdk.requireLogin());
    if (reply.collect_log || sdk.getDebugSwitch('kv_collect_log') === '1') {
      this.parts.collector.startTimedCapture();
      // Sends lines recorded during a capture that was already running. If there are none, nothing
      // is posted, and new lines wait for the periodic report.
      this.parts.collector.sendCollectedLines();
    }
    return user;
  }

  private startSession(user: ChannelUser, reply: LoginReply): void {
    const { sdk } = this;
    // The reply only fills gaps: a game id or version that is already set stays as it is.
    sdk.settings.gameId ||= reply.game_id;
    sdk.settings.gameVersion ||= reply.game_version;
    sdk.chCode = user.chCode;
    sdk.videoAdUnitId = reply.video_ad_unit_id ?? '';
    sdk.videoAdStrategyUnitId = reply.video_ad_strategy_unit_id ?? '';
    // The spread makes a new object, so a name or picture written to the session later doesn't
    // change the user that `login` returned. An empty `share_query` counts as missing: with the
    // channel code "abc", the share query becomes "ch_code=abc".
    sdk.session = {
      ...user,
      platUserId: reply.plat_user_id,
      shareQuery: reply.share_query || `ch_code=${user.chCode}`,
      ugcCreatorTrackId: reply.ugc_creator_track_id ?? '',
      ugcCreatorChCode: reply.ugc_creator_ch_code ?? '',
      aesKey: this.decryptArchiveKey(reply.en_aes_key),
    };
  }

  private rememberLogin({ openId, userId }: ChannelUser): void {
    const { storage, settings } = this.sdk;
    const { gameId: game_id, gameVersion: game_version } = settings;
    storage.write('kvsdk:lastLoginUser', { openId, userId, game_id, game_version });
    storage.remove('kvsdk:firstLaunch');
  }

  /**
   * Returns an empty key if the key can't be decrypted. The player is still logged in then, but the
   * archive and the rankings don't work.
   */
  private decryptArchiveKey(sealed: string | undefined): string {
    try {
      return sealed ? decrypt(sealed, this.sdk.settings.archiveKey) : '';
    } catch {
      this.sdk.log.error('存档密钥解密失败');
      return '';
    }
  }

  /**
   * Starts everything that follows a login. Nothing waits for it, and its failures don't affect the
   * login.
   */
  private startLoginFollowUps(session: Session): void {
    const { sdk } = this;
    const { log } = sdk;
    const { sharing, cross, profile } = this.parts;
    sharing.storeInviter();
    sharing.reportInvitedPlayer();
    cross.checkForClickReward().catch(log.logAndIgnore('查询交叉推广奖励失败'));
    if (sdk.getDebugSwitch('kv_show_user') === '1') {
      this.showIdsToCopy(session).catch(log.logAndIgnore('显示玩家信息失败'));
    }
    const crossTrackId = sdk.launchInfo.query.cross_track_id;
    if (crossTrackId) {
      cross
        .eventPush({ crossTrackId, eventType: 'ad_luanch' })
        .catch(log.logAndIgnore('发送确认登录事件失败'));
    }
    // Sends a role that was set before the login, or whose last sending failed. It handles its own
    // errors, so it needs no `catch` here.
    profile.sendUnsavedRole();
    // A player with a creator id of their own is greeted and isn't reported as having come from
    // another creator.
    if (session.ugcCreatorTrackId) sdk.toast('欢迎创作者', 'success', 3000);
    else this.reportCreator().catch(log.logAndIgnore('检查UGC异常'));
    log.info('登录成功 userId:', session.userId);
  }

  /** Reports a player who came by a creator's link, so that they count for that creator. */
  private async reportCreator(): Promise<void> {
    const track_id = this.sdk.launchInfo.query.ugc_track_id;
    if (track_id) await this.sdk.post('/plat/v1/ugc/check', { track_id });
  }

  private async showIdsToCopy({ userId, openId }: Session): Promise<void> {
    const { host, settings } = this.sdk;
    const content = [
      `用户ID: ${userId}`,
      `OpenID: ${openId}`,
      `游戏版本: ${settings.gameVersion}`,
      `SDK版本: ${SDK_VERSION}`,
    ].join('\n');
    const modal = { title: '玩家信息', content, confirmText: '复制', cancelText: '关闭' };
    // Closing the dialog ends this quietly, while a failed host call rejects and is logged by the
    // caller.
    if (!(await callHost(host, 'showModal', modal)).confirm) return;
    await callHost(host, 'setClipboardData', { data: content });
    this.sdk.toast('已复制到剪切板');
  }

  private refreshProfileLater(): void {
    const { storage, log } = this.sdk;
    // A repeated login replaces the pending refresh, so at most one is waiting.
    timers.cancel(this.refreshTimer);
    this.refreshTimer = timers.delay(
      PROFILE_REFRESH_DELAY + random.next() * PROFILE_REFRESH_SPREAD,
      () => {
        const now = clock.wallTime();
        // The stored time is in milliseconds, hence the factor. If the last attempt was 10 hours
        // ago, 36,000,000 is less than 86,400,000 and the refresh is skipped. Without a stored
        // time, 0 makes it due.
        if (now - (storage.read('kvsdk:userInfoTime') ?? 0) < PROFILE_REFRESH_INTERVAL * 1000) {
          return log.debug('自动刷新用户信息，间隔太短，跳过.');
        }
        // Stored before the request, so a failed attempt also counts and the next one waits a full
        // interval.
        storage.write('kvsdk:userInfoTime', now);
        // `false` keeps the host from asking for permission out of the blue; without permission
        // the call rejects, which is only logged.
        this.parts.profile
          .fetchAndSaveUserInfo(false)
          .catch(log.logAndIgnore('自动刷新用户信息，获取失败：'));
      },
    );
  }
}

/**
 * Optional fields get defaults here, so callers needn't check for undefined.
 */
const readUser = (reply: LoginReply) => ({
  openId: reply.open_id,
  userId: reply.user_id,
  unionId: reply.union_id ?? '',
  nickName: reply.nick_name ?? '',
  avatarUrl: reply.avatar_url ?? '',
  userToken: reply.user_token,
  chId: reply.ch_id,
  chCode: reply.ch_code,
  isNew: reply.is_new ?? false,
  isShare: reply.is_share ?? false,
  shareUserCount: reply.share_user_count ?? 0,
  createdAt: reply.created_at ?? 0,
  userTags: reply.tags ?? [],
  dynamicConfig: parseObject(reply.dynamic_config),
  sharePlanNames: reply.share_plan_names ?? [],
});

/** Parses a configuration, which the service sends either as an object or as its JSON text. */
function parseObject(value: unknown): Fields {
  try {
    const parsed = typeof value === 'string' ? JSON.parse(value) : value;
    // `null` is also of type "object", so the first check is needed: the texts "null" and "5" both
    // give an empty object, as does text that isn't valid JSON.
    return parsed && typeof parsed === 'object' ? parsed : {};
  } catch {
    return {};
  }
}
