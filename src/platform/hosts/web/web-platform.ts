import { PLATFORM_TYPE } from '../../../core/framework-enum';
import { tip } from '../../../core/tips-manager';
import { host } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import { InviteHelper } from '../../invite-helper';
import { type LaunchOptions, sanitizeQuery } from '../../launch-options';
import { PlatformBase, type ShareMessage } from '../../platform-base';
import type { SDKInfo } from '../../sdk-info';
import { createWebInfo } from './sdk-info';

/** A page in a browser. */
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
  /** It is earned by time away from the game, and a page stays in front while a link is shared. */
  override enablePassRoomShareReward(): boolean {
    return false;
  }

  override getLaunchOptions(): LaunchOptions {
    return { query: sanitizeQuery(pageAddress().searchParams) };
  }

  /** Out of the address bar: each reload would open the link again. */
  override removeGiftFromLink(recordId: string): void {
    const url = pageAddress();
    if (url.searchParams.get('recordId') !== recordId) return;
    for (const key of giftKeys) url.searchParams.delete(key);
    host().device.address = url.href;
  }

  /** A link to this page: by the browser's share sheet, or else to be pasted. */
  override async share({ title, query }: ShareMessage): Promise<void> {
    // Without the query that brought this player here. What finds links in a text stops at a bare "|".
    const encoded = new URLSearchParams(InviteHelper.shareQuery(query));
    const url = new URL(`?${encoded}`, pageAddress()).href;
    if (await host().device.share?.({ text: title, url })) return;
    const isCopied = await this.copyToClipboard(`${title} ${url}`);
    tip(isCopied ? 'share_copied' : 'share_failed');
  }
}

const giftKeys = ['recordId', 'activity', 'cardId', 'point'];

const pageAddress = (): URL => new URL(host().device.address ?? 'http://localhost/');

export { WebPlatform as Adapter };
