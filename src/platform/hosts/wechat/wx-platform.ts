/*
 * Adapts the shared messenger platform to WeChat's host object. Simple overrides answer which
 * features the game may offer, while the rest call the host for the game club and for notices. The
 * club button is created at most once, and then moved or hidden, so its methods share the button
 * and the node that it covers. A request for notices reports its result through callbacks, and
 * separately dispatches an event if the player has refused notices for good.
 */
import { EventManager } from '../../../core/event-manager';
import { EventName } from '../../../core/event-name';
import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { ShareType } from '../../../core/game-enum';
import { Logger } from '../../../core/logger';
import type { Node } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import type { ByTemplate, ClubDataType, SealedData } from '../../platform-base';
import type { SDKInfo } from '../../sdk-info';
import { ANSWER_TIMEOUT, callHost, type HostError, tryOrNull } from '../host-call';
import { MessengerPlatform } from '../mini-game/messenger-platform';
import { readAcceptedTemplates } from '../mini-game/mini-game-platform';
import type { OverlayButton } from '../mini-game/overlay-button';
import { wx } from './host';
import { createWechatMiniGameInfo } from './sdk-info';

/** Number of notice templates that the host accepts in one request. */
const MAX_TEMPLATES = 3;
/** The host's error code if the player has switched off all notices of the game. */
const NOTICES_OFF = 20004;
/** Value with which a request for the game club's data rejects if the player doesn't allow it. */
const CLUB_REFUSED = -999;

const clubStyle = {
  backgroundColor: '',
  borderColor: '',
  color: '',
  borderRadius: 0,
  borderWidth: 0,
  fontSize: 0,
  lineHeight: 0,
  textAlign: 'center',
};

export class WXPlatform extends MessengerPlatform {
  protected readonly host = wx();
  protected readonly shareMenus = ['shareAppMessage', 'shareTimeline'];
  protected override readonly menuShareType = ShareType.WX_VOLUNTARY;
  private clubButton: OverlayButton | null = null;
  private clubPlace: Node | null = null;

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.MiniWechat;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_WX_MINI;
  }
  sdkInfo(): SDKInfo {
    return createWechatMiniGameInfo();
  }

  override init(): void {
    super.init();
    // Optional call: a host without `host_entry` is simply skipped, and `super.init()` has already
    // run by then.
    tryOrNull(() => this.host.host_entry?.());
  }

  override mustAskForConsent(): boolean {
    return false;
  }
  override enableJigsawExchange(): boolean {
    return true;
  }
  override enableSubscribe(): boolean {
    return true;
  }
  override checkCustomerServiceEnable(): boolean {
    return true;
  }

  // ---- the game club ----

  override hasGameClubTask(): boolean {
    return this.host.getGameClubData !== undefined;
  }

  override async getGameClubData(dataTypeList: readonly ClubDataType[]): Promise<SealedData> {
    // Checks the permission first, so that the data is never requested without it. The promise
    // rejects with the bare number -999, not with an Error, so a handler has to compare the value
    // itself.
    if (!(await this.getSettingByKey('scope.gameClubData'))) throw CLUB_REFUSED;
    return callHost(this.host.getGameClubData, { dataTypeList }, ANSWER_TIMEOUT);
  }

  /**
   * Returns whether a button exists. If one was created earlier, this call only remembers the new
   * node; the button moves there at the next `enableGameClubBtn`. After a failed creation the
   * field stays null, so a later call tries again.
   */
  override createGameClubBtn(node: Node): boolean {
    this.clubPlace = node;
    if (this.clubButton) return true;
    // The box comes last, so its values win over any of the same name in `clubStyle`.
    const style = { ...clubStyle, ...this.toHostBox(node) };
    const options = { type: 'text', text: ' ', icon: 'green', image: '', style } as const;
    this.clubButton = tryOrNull(() => {
      const button = this.host.createGameClubButton?.(options);
      return button ? this.toOverlayButton(button) : null;
    });
    return this.clubButton !== null;
  }

  /**
   * Without an argument the button goes back over the node remembered last. An explicit null is
   * not replaced by the default: it clears the remembered node and leaves the button as it is.
   */
  override enableGameClubBtn(node = this.clubPlace): void {
    this.clubPlace = node;
    if (node) this.clubButton?.keepOver(node);
  }

  override disableGameClubBtn(): void {
    this.clubButton?.hide();
  }

  // ---- subscriptions ----

  override requestSubscribe(
    templateIds: readonly string[],
    onResult: (accepted: ByTemplate<boolean>) => void,
    onFailure?: (codes: ByTemplate<number>) => void,
  ): void {
    // Of five ids only the first three are requested. The other two appear neither in the accepted
    // result nor among the failure codes.
    const tmplIds = templateIds.slice(0, MAX_TEMPLATES);
    // Both handlers go into one `then`, so an exception thrown by `onResult` isn't mistaken for a
    // refusal by the host and doesn't reach `onFailure`.
    callHost(this.host.requestSubscribeMessage, { tmplIds }).then(
      (answers) => {
        // Not awaited: `onResult` runs without waiting for the settings, and a failure to read
        // them is only logged.
        this.getSubscribeSetting()
          .then((choices) => {
            // Only a stored choice without "accept" counts as refused. With "reject" the
            // comparison is true; with no entry, `includes` isn't called, and undefined === false
            // gives false.
            const isRefused = (id: string) => choices[id]?.includes('accept') === false;
            if (templateIds.some(isRefused)) EventManager.dispatch(EventName.REJECT_SUBSCRIBE);
          })
          .catch((error) => Logger.info(`The settings for notices can't be read: ${error}`));
        onResult(readAcceptedTemplates(tmplIds, answers));
      },
      ({ errCode }: HostError) => {
        // Code 20004 leads only to the event, without a call of `onFailure`. With any other code,
        // each requested id is mapped to that same code.
        if (errCode === NOTICES_OFF) EventManager.dispatch(EventName.REJECT_SUBSCRIBE);
        else onFailure?.(new Map(tmplIds.map((id) => [id, errCode])));
      },
    );
  }

  /**
   * Returns the choices for notices that the player has made permanent, by notice template. Empty
   * if the host has none.
   */
  private async getSubscribeSetting(): Promise<Readonly<Record<string, string>>> {
    // Without `withSubscriptions` the host leaves out `subscriptionsSetting`, and the result would
    // be empty.
    const settings = await callHost(this.host.getSetting, { withSubscriptions: true });
    return settings.subscriptionsSetting?.itemSettings ?? {};
  }
}

/**
 * A second name for the same class, so `instanceof WXPlatform` also holds for objects created
 * through `Adapter`.
 */
export { WXPlatform as Adapter };
