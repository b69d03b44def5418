import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { tip } from '../../../core/tips-manager';
import { host } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import { InviteHelper } from '../../invite-helper';
import { type LaunchOptions, sanitizeQuery } from '../../launch-options';
import { PlatformBase, type ShareMessage } from '../../platform-base';
import type { SDKInfo } from '../../sdk-info';
import { createWebInfo } from './sdk-info';

/** The game as a page in a browser. */
export class WebPlatform extends PlatformBase {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.WEB;
  }
  pbPlatformType(): pbMsg.EnPlatform {
    return pbMsg.EnPlatform.PLATFORM_UNKNOWN;
  }

  sdkInfo(): SDKInfo {
    return createWebInfo();
  }

  override isUpdatedByStore(): boolean {
    return false;
  }
  override customPrivacyConfig(): null {
    return null;
  }
  override isTestPay(): boolean {
    return true;
  }
  override hasGameClubTask(): boolean {
    return true;
  }
  override enableJigsawExchange(): boolean {
    return true;
  }

  override canVibrate(): boolean {
    return host().device.canVibrate;
  }

  override enableShare(): boolean {
    return true;
  }
  /**
   * Returns false, because this reward is earned by time away from the game, and a web page stays
   * in front while the player shares a link.
   */
  override enablePassRoomShareReward(): boolean {
    return false;
  }

  override getLaunchOptions(): LaunchOptions {
    return { query: sanitizeQuery(pageAddress().searchParams) };
  }

  /** Removes the gift from the address bar, because each reload would open its link again. */
  override removeGiftFromLink(recordId: string): void {
    const url = pageAddress();
    if (url.searchParams.get('recordId') !== recordId) return;
    for (const key of giftKeys) url.searchParams.delete(key);
    host().device.pageUrl = url.href;
  }

  /**
   * Shares a link to this page with the browser's share sheet. If there is none, the link is
   * copied, so that the player can paste it.
   */
  override async share({ title, query }: ShareMessage): Promise<void> {
    // The link gets this new query in place of the one in the page's own address. The query is
    // encoded, because apps that look for links in a text stop at a bare "|".
    const encoded = new URLSearchParams(InviteHelper.addInviterToQuery(query));
    const url = new URL(`?${encoded}`, pageAddress()).href;
    if (await host().device.share?.({ text: title, url })) return;
    const isCopied = await this.copyToClipboard(`${title} ${url}`);
    tip(isCopied ? 'share_copied' : 'share_failed');
  }
}

const giftKeys = ['recordId', 'activity', 'cardId', 'point'];

const pageAddress = (): URL => new URL(host().device.pageUrl ?? 'http://localhost/');

export { WebPlatform as Adapter };
