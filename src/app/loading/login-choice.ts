import { Entry } from '../../core/entry';
import { PrefUtils } from '../../core/pref-utils';
import { PromiseError } from '../../core/promise-error';
import { tip } from '../../core/tips-manager';
import { clock, host, type Node, type Toggle, timers } from '../../engine';
import { PrivacyAgreedKey } from '../../platform/consent';
import { TipsType } from '../../platform/front/login-tips-view';
import { LoginTipsViewController } from '../../platform/front/login-tips-view-controller';
import { PrivacyDetailViewController } from '../../platform/front/privacy-detail-view-controller';
import { getLoginAgent, type LoginWay, loginWays } from '../../platform/login/ways-in';
import { PlatformManager } from '../../platform/platform-manager';
import { LoginChannel } from '../../platform/sdk-info';
import { SDKManager } from '../../platform/sdk-manager';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import type { NetworkRequest } from '../../protocol/network-request';
import type { PLButton } from '../../ui';

type LoginButtons = { readonly [way in LoginWay as `${way}Button`]: PLButton };

interface LoginParts extends LoginButtons {
  readonly privacy: Node;
  readonly toggleButton: Toggle;
  readonly privacyButton: PLButton;
}

const { Login } = SDKManager;

/**
 * After a failed login, the game checks whether the server can be reached, and waits this many
 * seconds for a reply.
 */
const REPLY_TIMEOUT = 2;
/**
 * Seconds that a host may need to open its login window. A tap during this time would open a second
 * window.
 */
const OPENING = 3;

/** The login buttons, and the checkbox for the terms below them. */
export class LoginChoice {
  constructor(private readonly parts: LoginParts) {
    const { privacy, privacyButton } = parts;
    const { platform } = PlatformManager.instance;
    const hasOwnLogin = Login.getIsNativeAggreg() || Login.agents.has(LoginChannel.Default);
    privacy.active = hasOwnLogin && (platform.enablePrivacy() || platform.enableMainPrivacy());
    privacyButton.onTouchEnd = () => {
      if (!platform.tryOpenPrivacyPage()) Entry.require(PrivacyDetailViewController).showView();
    };
    this.updateConsentCheckbox();
  }

  /** Updates the checkbox, because the player may have agreed to the terms in a window. */
  updateConsentCheckbox(): void {
    this.parts.toggleButton.checked = PrefUtils.getBool(PrivacyAgreedKey, false);
  }

  /** Called when the player has logged in, or when the screen is gone. */
  stopUpdatingButtons(): void {
    host().events.off('show', null, this);
  }

  /**
   * Shows the buttons for the ways to log in that `waysNow` returns. Resolves with the request of
   * the login that the player has chosen. If a login fails, the buttons stay.
   */
  letPlayerLogIn(waysNow: () => readonly LoginWay[]): Promise<NetworkRequest> {
    const look = () => {
      const offered = waysNow();
      for (const way of loginWays) this.buttonOf(way).node.active = offered.includes(way);
    };
    this.stopUpdatingButtons();
    look();
    host().events.on('show', look, this);
    return new Promise((resolve, reject) => {
      // The buttons must still work if a host never replies to a login. So a later tap replaces an
      // earlier one.
      let taps = 0;
      let isChosen = false;
      let opening: { readonly way: LoginWay; readonly end: number } | null = null;
      const tellOfLogin = () => tip('loading_logging_in');
      const choose = async (way: LoginWay): Promise<void> => {
        if (opening?.way === way && clock.time < opening.end) return tellOfLogin();
        const tap = ++taps;
        opening = { way, end: clock.time + OPENING };
        const { node } = this.buttonOf(way);
        const notice = timers.delay(OPENING, () => {
          // Another login may have succeeded meanwhile.
          if (tap === taps && node.activeInHierarchy) tellOfLogin();
        });
        const request = await logIn(way).finally(() => timers.cancel(notice));
        if (tap === taps) opening = null;
        if (request) {
          isChosen = true;
          resolve(request);
        } else {
          const isReached = await isServerReachable();
          if (tap !== taps || isChosen) return;
          if (!isReached) tip('UI_login_internet_error');
          else if (way === 'quick') tip('loading_sign_in');
        }
      };
      for (const way of loginWays) {
        this.buttonOf(way).onTouchEnd = () => {
          if (!isChosen && this.saveConsentOrAsk()) choose(way).catch(reject);
        };
      }
    });
  }

  private buttonOf(way: LoginWay): PLButton {
    return this.parts[`${way}Button`];
  }

  /**
   * Returns whether the player has agreed to the terms, and stores that. If they haven't, a window
   * asks them to.
   */
  private saveConsentOrAsk(): boolean {
    const { privacy, toggleButton } = this.parts;
    if (!privacy.active) return true;
    if (toggleButton.checked) PrefUtils.setBool(PrivacyAgreedKey, true);
    else Entry.require(LoginTipsViewController).showView(TipsType.Privacy);
    return toggleButton.checked;
  }
}

/**
 * Whether the game's own server can be reached. This is checked after a failed login, because few
 * hosts report that the network is missing.
 */
const isServerReachable = async (): Promise<boolean> =>
  !!(await timers.withTimeout(REPLY_TIMEOUT, askServer(pbMsg.EnMid.MID_NC_GAME_VERSION_CONFIG)))
    ?.response;

/**
 * Logs the player in, and resolves with the request that passes the login on to the server.
 * Resolves with null if the player has to choose again.
 */
async function logIn(way: LoginWay): Promise<NetworkRequest | null> {
  const agent = getLoginAgent(way);
  if (!agent) throw new PromiseError('No login agent.');
  if (way === 'back') return agent.autoLoginRequest();
  const login = await agent.login().catch(() => null);
  return login && agent.serverLoginRequest(login);
}
