import { Entry } from '../../core/entry';
import { PrefUtils } from '../../core/pref-utils';
import { PromiseError } from '../../core/promise-error';
import { tip } from '../../core/tips-manager';
import { clock, host, type Node, type Toggle, timers } from '../../engine';
import { PrivacyAgreedKey } from '../../platform/consent';
import { TipsType } from '../../platform/front/login-tips-view';
import { LoginTipsViewController } from '../../platform/front/login-tips-view-controller';
import { PrivacyDetailViewController } from '../../platform/front/privacy-detail-view-controller';
import { agentOf, type Way, ways } from '../../platform/login/ways-in';
import { PlatformManager } from '../../platform/platform-manager';
import { LoginChannel } from '../../platform/sdk-info';
import { SDKManager } from '../../platform/sdk-manager';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import type { NetworkRequest } from '../../protocol/network-request';
import type { PLButton } from '../../ui';

type LoginButtons = { readonly [way in Way as `${way}Button`]: PLButton };

interface LoginParts extends LoginButtons {
  readonly privacy: Node;
  readonly toggleButton: Toggle;
  readonly privacyButton: PLButton;
}

const { Login } = SDKManager;

/** Seconds for which a tap waits for its answer. */
const REPLY_TIMEOUT = 2;
/** Seconds in which a host has its window open. A tap before that would open a second one. */
const OPENING = 3;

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

  /** The player is on the way in, or the screen is gone. */
  close(): void {
    host().events.off('show', null, this);
  }

  /** Settles with the request of what the player chose; a login that fails leaves the buttons up. */
  waitForLogin(waysNow: () => readonly Way[]): Promise<NetworkRequest> {
    const look = () => {
      const offered = waysNow();
      for (const way of ways) this.buttonOf(way).node.active = offered.includes(way);
    };
    this.close();
    look();
    host().events.on('show', look, this);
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
        const { node } = this.buttonOf(way);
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
          const isReached = await isServerReachable();
          if (tap !== taps || isChosen) return;
          if (!isReached) tip('UI_login_internet_error');
          else if (way === 'quick') tip('loading_sign_in');
        }
      };
      for (const way of ways) {
        this.buttonOf(way).onTouchEnd = () => {
          if (!isChosen && this.checkConsent()) choose(way).catch(reject);
        };
      }
    });
  }

  private buttonOf(way: Way): PLButton {
    return this.parts[`${way}Button`];
  }

  /** Notes that the player agrees to the terms, or asks for it. */
  private checkConsent(): boolean {
    const { privacy, toggleButton } = this.parts;
    if (!privacy.active) return true;
    if (toggleButton.checked) PrefUtils.setBool(PrivacyAgreedKey, true);
    else Entry.require(LoginTipsViewController).showView(TipsType.Privacy);
    return toggleButton.checked;
  }
}

/** Without a network no host logs anybody in, and few of them say why. */
const isServerReachable = async (): Promise<boolean> =>
  !!(await timers.withTimeout(REPLY_TIMEOUT, askServer(pbMsg.EnMid.MID_NC_GAME_VERSION_CONFIG)))
    ?.response;

/** Null when the player has to choose again. */
async function logIn(way: Way): Promise<NetworkRequest | null> {
  const agent = agentOf(way);
  if (!agent) throw new PromiseError('No login agent.');
  if (way === 'back') return agent.autoLoginRequest();
  const login = await agent.login().catch(() => null);
  return login && agent.serverLoginRequest(login);
}
