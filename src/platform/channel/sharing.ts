import { tryOrNull } from '../hosts/host-call';
import { decodeUriText } from '../launch-options';
import { callHost, type ShareContent } from './channel-host';
import type { Context } from './context';
import { ChannelError, ChannelErrorCode } from './errors';

const hooks = ['onShareAppMessage', 'onShareTimeline'] as const;

export type ShareHandler = () => ShareContent | undefined;

/**
 * Adds the player's share query to everything that they share, and reports to the service when an
 * invited player logs in or pays.
 */
export class Sharing {
  /** Functions that return what the game wants to share from the host's own menu. */
  readonly handlers: Partial<Record<(typeof hooks)[number], ShareHandler>> = {};

  constructor(private readonly sdk: Context) {}

  registerMenuShares(): void {
    const { host, log } = this.sdk;
    for (const hook of hooks) {
      const content = () => this.withShareQuery(this.handlers[hook]?.());
      if (host?.[hook]) tryOrNull(() => host[hook]?.(content));
      else log.debug(new ChannelError(ChannelErrorCode.BasicSdkNotSupported).errMsg, hook);
    }
  }

  async shareAppMessage(content: ShareContent = {}): Promise<void> {
    await callHost(this.sdk.host, 'shareAppMessage', this.withShareQuery(content));
  }

  setMessageToFriendQuery(options: { shareMessageToFriendScene: number; query?: string }): void {
    const { host, log } = this.sdk;
    if (host?.setMessageToFriendQuery) host.setMessageToFriendQuery(this.withShareQuery(options));
    else log.warn('不支持 setMessageToFriendQuery');
  }

  async getShareUserCount(): Promise<{ shareUserCount: number; todayShareUserCount: number }> {
    this.sdk.requireLogin();
    const reply = await this.sdk
      .post<Record<string, number>>('/plat/v1/account/get-share-user-count')
      .catch(this.sdk.log.logAndRethrow('获取分享用户数失败'));
    return {
      shareUserCount: reply.share_user_count ?? 0,
      todayShareUserCount: reply.today_share_user_count ?? 0,
    };
  }

  /** Stores who has shared the card or link by which the player came to the game. */
  storeInviter(): void {
    const { launchInfo, storage, log } = this.sdk;
    if (!launchInfo.query.inviteInfo) return;
    try {
      const { inviteUser, adunit, sceneID } = JSON.parse(
        decodeUriText(launchInfo.query.inviteInfo),
      );
      if (inviteUser) storage.write('invite_info', { inviteUser, adunit, sceneID });
    } catch (error) {
      log.warn('inviteInfo 格式错误', error);
    }
  }

  /**
   * Tells the service that an invited player has logged in or paid. `depositAmount` is what they
   * have just paid, in fen.
   */
  reportInvitedPlayer(depositAmount = 0): void {
    const invite = this.sdk.storage.read('invite_info');
    if (!invite) return;
    const { inviteUser: invite_user, adunit, sceneID: scene_id } = invite;
    const report = { invite_user, adunit, scene_id, deposit_amount: depositAmount };
    this.sdk
      .post('/plat/v1/strategy/invite', report)
      .catch(this.sdk.log.logAndIgnore('上报邀请失败'));
  }

  private withShareQuery<Content extends ShareContent>(content?: Content) {
    const own = content?.query ?? '';
    const added = this.sdk.session?.shareQuery ?? '';
    const query = own.includes(added) ? own : [own, added].filter(Boolean).join('&');
    return { ...content, query };
  }
}
