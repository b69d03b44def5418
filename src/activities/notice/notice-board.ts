/*
 * Holds the notices and pays out their gifts. Each list from the server replaces the old one as a
 * whole, and the change event then tells the listeners. A claim gets the server's approval where
 * it is still needed and is then granted through the player's record.
 */
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { hook } from '../../core/port';
import { registered } from '../../engine';
import { GetType, OrderType } from '../../player/resource-type';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { getApprovalOrExplain, grantAndShowNewGifts } from '../mail/gifts';
import { refreshOnNewDay } from '../refresh-on-new-day';
import { NoticeData } from './notice';

const { EnMid, EnNoticeState } = pbMsg;

/**
 * The notices that players read inside the game. Notices for the loading screen are shown by the
 * login instead.
 */
@registered('NoticeBoard')
export class NoticeBoard extends BaseController {
  readonly changed = hook('noticeBoard.changed');
  private all: readonly NoticeData[] = [];

  static get instance(): NoticeBoard {
    return Entry.require(NoticeBoard);
  }

  get notices(): readonly NoticeData[] {
    // Filtered on each read, because the answer depends on the player's record, which can change
    // after the list arrived.
    return this.all.filter(({ repeatsRedeemedCode }) => !repeatsRedeemedCode);
  }

  replaceNotices({ notices }: pbMsg.NsNewNotice): void {
    this.all = notices
      .map((notice) => new NoticeData().initWithPbData(notice))
      .filter(
        (notice) => notice.isNormalNotice() && notice.state !== EnNoticeState.N_STATE_DELETED,
      );
    this.changed.emit();
  }

  async claimGift(notice: NoticeData): Promise<void> {
    if (!notice.hasUnclaimedGift) return;
    const request = pbMsg.NcTakeNotice.create({ noticeId: notice.id });
    // A notice that the server already counts as rewarded needs no second approval, since just the
    // record lacks its gift. If two claims overlap while waiting, grantAndShowNewGifts checks the
    // record again and pays once.
    if (!notice.isRewarded() && !(await getApprovalOrExplain(notice, request))) return;
    // Without this state, a notice for a gift code would count as repeatsRedeemedCode after the
    // grant and drop out of the list.
    notice.state = EnNoticeState.N_STATE_REWARDED;
    grantAndShowNewGifts([notice], OrderType.Notice, GetType.Notice);
    this.changed.emit();
  }

  protected override onGameStart(): void {
    refreshOnNewDay(this.scope, () => this.tryRefresh());
  }

  private async tryRefresh(): Promise<boolean> {
    const { reply } = await askServer(EnMid.MID_NC_NEW_NOTICE, pbMsg.NsNewNotice);
    // Without a reply the old notices stay.
    if (reply) this.replaceNotices(reply);
    return reply !== null;
  }
}
