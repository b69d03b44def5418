import { Entry } from '../../core/entry';
import { UserType } from '../../core/game-enum';
import { PrefUtils } from '../../core/pref-utils';
import { PromiseError } from '../../core/promise-error';
import { tip } from '../../core/tips-manager';
import { clock, type Node, type Toggle, timers } from '../../engine';
import { PrivacyAgreedKey } from '../../platform/consent';
import { TipsType } from '../../platform/front/login-tips-view';
import { LoginTipsViewController } from '../../platform/front/login-tips-view-controller';
import { PrivacyDetailViewController } from '../../platform/front/privacy-detail-view-controller';
import type { LoginSDKAgent, PlatformLogin } from '../../platform/login/login-agent';
import { LoginTask } from '../../platform/login/login-task';
import type { PlatformBase } from '../../platform/platform-base';
import { PlatformManager } from '../../platform/platform-manager';
import { LoginChannel } from '../../platform/sdk-info';
import { SDKManager } from '../../platform/sdk-manager';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { NetworkManager } from '../../protocol/network-manager';
import type { NetworkRequest } from '../../protocol/network-request';
import type { PLButton } from '../../ui';

interface LoginParts {
  readonly quickButton: PLButton;
  readonly guestButton: PLButton;
  readonly wechatButton: PLButton;
  readonly appleButton: PLButton;
  readonly privacy: Node;
  readonly toggleButton: Toggle;
  readonly privacyButton: PLButton;
}

interface Way {
  readonly button: 'quickButton' | 'guestButton' | 'wechatButton' | 'appleButton';
  isOffered(platform: PlatformBase): boolean;
  agent(): LoginSDKAgent | null;
  /** What the login is told when that agent is not part of the build. */
  readonly missing: string;
  /** The platform's own login comes before that of the server. */
  readonly signsIn: boolean;
  /** Whoever played as a guest before comes back as the same one. */
  readonly returns: boolean;
  /** What is said when the platform's login fails. */
  readonly advice?: string;
}

const { Login } = SDKManager;

/** Seconds for which a tap waits for its answer. */
const GLANCE = 2;
/** Seconds in which a host has its window open. A tap before that would open a second one. */
const OPENING = 3;

const isAvailable = (channel: LoginChannel) => Login.getAgent(channel)?.isAvailable() ?? false;

const again: Way = {
  button: 'quickButton',
  isOffered: (platform) => platform.enableLoginRetryBtn(),
  agent: () => Login.anyAgent(),
  missing: 'No login agent.',
  signsIn: true,
  returns: false,
  advice: 'loading_sign_in',
};

const ways: readonly Way[] = [
  {
    button: 'guestButton',
    isOffered: (platform) => platform.enableGuestLogin(),
    agent: () => Login.getAgent(LoginChannel.Default),
    missing: 'No default login agent.',
    signsIn: false,
    returns: true,
  },
  {
    button: 'appleButton',
    isOffered: (platform) => platform.enableAppleLogin() && isAvailable(LoginChannel.Apple),
    agent: () => Login.getAgent(LoginChannel.Apple),
    missing: 'No apple login agent.',
    signsIn: true,
    returns: false,
  },
  {
    button: 'wechatButton',
    isOffered: (platform) => platform.enableWechatLogin() && isAvailable(LoginChannel.Wechat),
    agent: () => Login.getAgent(LoginChannel.Wechat),
    missing: 'No wechat login agent.',
    signsIn: true,
    returns: false,
  },
];

/** The login buttons with the box for the terms below them. */
export class LoginChoice {
  constructor(private readonly parts: LoginParts) {
    const { privacy, privacyButton } = parts;
    const { platform } = PlatformManager.instance;
    const hasOwnLogin = Login.getIsNativeAggreg() || Login.agents.has(LoginChannel.Default);
    privacy.active = hasOwnLogin && (platform.enablePrivacy() || platform.enableMainPrivacy());
    privacyButton.onTouchEnd = () => {
      if (!platform.showPrivacy()) Entry.require(PrivacyDetailViewController).showView();
    };
    this.showConsent();
  }

  /** The player may have agreed in a window. */
  showConsent(): void {
    this.parts.toggleButton.checked = PrefUtils.getBool(PrivacyAgreedKey, false);
  }

  /** Settles with the request of what the player chose; a login that fails leaves the buttons up. */
  ask(): Promise<NetworkRequest> {
    const offered = offeredWays();
    return new Promise((resolve, reject) => {
      // A silent host must not leave the buttons dead, so a later tap takes the earlier one's place.
      let taps = 0;
      let isChosen = false;
      let opening: { readonly way: Way; readonly end: number } | null = null;
      const tellOfLogin = () => tip('loading_logging_in');
      const choose = async (way: Way): Promise<void> => {
        if (opening?.way === way && clock.time < opening.end) return tellOfLogin();
        const tap = ++taps;
        opening = { way, end: clock.time + OPENING };
        const { node } = this.parts[way.button];
        const notice = timers.delay(OPENING, () => {
          // The player may be on the way in by another login.
          if (tap === taps && node.activeInHierarchy) tellOfLogin();
        });
        const request = await logIn(way).finally(() => timers.cancel(notice));
        if (tap === taps) opening = null;
        if (request) {
          isChosen = true;
          resolve(request);
        } else {
          const advice = (await isServerInReach()) ? way.advice : 'UI_login_internet_error';
          if (advice && tap === taps && !isChosen) tip(advice);
        }
      };
      for (const way of [again, ...ways]) {
        const button = this.parts[way.button];
        button.node.active = offered.includes(way);
        button.onTouchEnd = () => {
          if (!isChosen && this.takeConsent()) choose(way).catch(reject);
        };
      }
    });
  }

  /** Notes that the player agrees to the terms, or asks for it. */
  private takeConsent(): boolean {
    const { privacy, toggleButton } = this.parts;
    if (!privacy.active) return true;
    if (toggleButton.checked) PrefUtils.setBool(PrivacyAgreedKey, true);
    else Entry.require(LoginTipsViewController).showView(TipsType.Privacy);
    return toggleButton.checked;
  }
}

/** Never none: a screen without a button would be the end. */
function offeredWays(): readonly Way[] {
  const { platform } = PlatformManager.instance;
  if (again.isOffered(platform)) return [again];
  const offered = ways.filter((way) => way.isOffered(platform));
  if (offered.length > 0) return offered;
  // A phone without WeChat plays as a guest, where the build has guests.
  const guest = ways.find((way) => !way.signsIn && way.agent());
  return [guest ?? again];
}

/** Without a network no host logs anybody in, and few of them say why. */
const isServerInReach = async (): Promise<boolean> =>
  !!(await timers.atMost(GLANCE, ask(pbMsg.EnMid.MID_NC_GAME_VERSION_CONFIG)))?.response;

/** Null when the player has to choose again. */
async function logIn(way: Way): Promise<NetworkRequest | null> {
  const agent = way.agent();
  if (!agent) throw new PromiseError(way.missing);
  let result: PlatformLogin = {};
  if (way.signsIn) {
    try {
      result = await agent.login();
    } catch {
      return null;
    }
  }
  // The record still names a login that the server has refused; the session no longer does.
  const hasLogin = NetworkManager.session.configuration.token !== '';
  const isBack =
    way.returns && hasLogin && LoginTask.userData.playerData.userType === UserType.Guest;
  return isBack ? agent.autoLoginRequest() : agent.serverLoginRequest(result);
}
