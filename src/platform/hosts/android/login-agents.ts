import { i18nManager } from '../../../core/i18n-manager';
import { registered } from '../../../engine';
import { createRequest } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import { LoginSDKAgent, type PlatformLogin, type RoleInfo } from '../../login/login-agent';
import { HostError, withHostTimeout } from '../host-call';
import { QhNative } from './qh-native';
import { type QuickGameAccount, QuickGameNative } from './quick-game-native';
import { TolvNative } from './tolv-native';
import { WZNative } from './wz-native';

/** Seconds for which a tap on the login button waits for an SDK to start. */
const START_TIMEOUT = 15;

const createLoginRefusal = () => new HostError('The channel did not log the player in.');

@registered('LoginQuickGameSDKAgent')
export class LoginQuickGameSDKAgent extends LoginSDKAgent {
  private account: QuickGameAccount = {};
  /** The channel's id of the player who is logged in to the game. Empty before the login. */
  private activeAccountId = '';

  protected override onInit(): void {
    const { appId = '', appKey = '' } = this.info;
    const stop = (reason: string) => this.sdkCallMsg(i18nManager.getLabel(reason));
    QuickGameNative.setNativeParameter(
      appId,
      appKey,
      () => stop('login_real_name_failed'),
      ({ userId }) => {
        if (this.activeAccountId && userId && userId !== this.activeAccountId)
          stop('login_account_changed');
      },
    );
  }

  override setUserId(): void {
    this.activeAccountId = this.account.userId ?? '';
  }

  /** The server identifies this channel's games by their product keys. */
  override appId(): string {
    return this.info.appKey ?? '';
  }

  /**
   * Logs the player in at the channel. Returns no data, because the account is kept here for
   * `serverLoginRequest`.
   */
  async login(): Promise<PlatformLogin> {
    this.activeAccountId = '';
    const account = await QuickGameNative.onLogin();
    if (!account?.token) throw createLoginRefusal();
    this.account = account;
    return {};
  }

  serverLoginRequest(): NetworkRequest {
    const { channelCode = '', userId = '', name = '', token = '' } = this.account;
    const fields = { channelId: channelCode, channelUid: userId, nickName: name, token };
    return createRequest(pbMsg.NcQuickAuthLogin.create(fields));
  }

  override logout(): void {
    QuickGameNative.logOut();
  }

  override setGameRoleInfo(_isNew: boolean, { roleID, level, isCreateRole, time }: RoleInfo): void {
    QuickGameNative.setGameRoleInfo({ roleID, level, isCreateRole, time });
  }
}

@registered('LoginQhSDKAgent')
export class LoginQhSDKAgent extends LoginSDKAgent {
  async login(): Promise<PlatformLogin> {
    const { isSuccess, data = {} } = await QhNative.login();
    if (!isSuccess) throw createLoginRefusal();
    const { playerid, openid, token, nickname } = data;
    return { code: playerid || openid, userToken: token, nickName: nickname };
  }

  serverLoginRequest({ code, userToken: token, nickName }: PlatformLogin): NetworkRequest {
    const loginType = QhNative.getLoginType();
    const proof = { channelUid: code, loginType, token, nickName };
    return createRequest(pbMsg.NcEnergyAuthLogin.create(proof));
  }

  override logout(): void {
    QhNative.loginOut();
  }
}

@registered('LoginTolvSDKAgent')
export class LoginTolvSDKAgent extends LoginSDKAgent {
  protected override onInit(): void {
    TolvNative.onInit();
  }

  async login(): Promise<PlatformLogin> {
    const { isSuccess, userId, token } = await TolvNative.login();
    if (!isSuccess) throw createLoginRefusal();
    return { code: userId, userToken: token };
  }

  serverLoginRequest({ code: userId, userToken: token }: PlatformLogin): NetworkRequest {
    const fields = { userId, token, channelId: TolvNative.getChannelID() };
    return createRequest(pbMsg.NcTOLSdkAuthLogin.create(fields));
  }

  override setGameRoleInfo(_isNew: boolean, { roleID, nickName, level, key }: RoleInfo): void {
    TolvNative.setGameRoleInfo({ roleID, nickName, level: String(level), key });
  }

  override needSetRoleInfoWhenLevelUp(): boolean {
    return true;
  }
}

@registered('LoginWZSDKAgent')
export class LoginWZSDKAgent extends LoginSDKAgent {
  private started = Promise.resolve(false);
  private starting: Promise<boolean> | null = null;
  private logins = 0;

  /**
   * Starts the SDK. The result is kept, because the SDK reports only once whether it has started,
   * and perhaps very late.
   */
  protected override onInit(): void {
    this.started = WZNative.onInit(this.appId()).catch(() => false);
  }

  /** If several taps wait for the same start of the SDK, only the last of them logs in. */
  async login(): Promise<PlatformLogin> {
    const login = ++this.logins;
    this.starting ??= this.ensureStarted().finally(() => {
      this.starting = null;
    });
    if (!(await this.starting) || login !== this.logins) throw createLoginRefusal();
    const { uid, token } = await WZNative.login();
    if (!token) throw createLoginRefusal();
    return { code: uid, userToken: token };
  }

  /**
   * Returns whether the SDK has started. If it has failed or doesn't answer, it is started one more
   * time, because the login button would otherwise never work again.
   */
  private async ensureStarted(): Promise<boolean> {
    const hasStarted = () => withHostTimeout(START_TIMEOUT, this.started).catch(() => false);
    if (await hasStarted()) return true;
    this.onInit();
    return hasStarted();
  }

  serverLoginRequest({ code: uid, userToken: token }: PlatformLogin): NetworkRequest {
    return createRequest(pbMsg.NcWZSdkAuthLogin.create({ uid, token }));
  }
}
