import { OrderType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { isCodeReceipt } from '../exchange-code/code-format';
import { localizedText, wasGiftGranted } from '../mail/gifts';

const { EnNoticeState, EnNoticeType } = pbMsg;

/** A notice from the server. The player's record says whether its gift was paid. */
export class NoticeData {
  state: pbMsg.EnNoticeState = EnNoticeState.N_STATE_NONE;
  private notice = pbMsg.Notice.create();

  initWithPbData(notice: pbMsg.Notice): this {
    this.notice = notice;
    this.state = notice.state;
    return this;
  }

  get id(): string {
    return this.notice.id;
  }
  get titleText(): string {
    return localizedText(this.notice.title);
  }
  get contentText(): string {
    return localizedText(this.notice.content);
  }
  get style(): pbMsg.EnNoticeStyle {
    return this.notice.style;
  }
  get rewards(): readonly pbMsg.RewardItem[] {
    return this.notice.rewards;
  }
  /** A notice without a type counts as a normal one. */
  get noticeType(): pbMsg.EnNoticeType {
    return this.notice.noticeType || EnNoticeType.NOTICE_NORMAL;
  }

  /**
   * Whether the player hasn't received the notice's gift yet, according to the record. The server
   * may count a gift as taken although its reply never arrived.
   */
  get hasUnclaimedGift(): boolean {
    return this.rewards.length > 0 && !wasGiftGranted(OrderType.Notice, this.id);
  }

  /**
   * Whether this notice offers the rewards of a gift code again, although the player's record
   * already contains them. The server considers them lost until it receives the record with the
   * code's receipt.
   */
  get repeatsRedeemedCode(): boolean {
    return isCodeReceipt(this.id) && !this.hasUnclaimedGift && !this.isRewarded();
  }

  isRewarded(): boolean {
    return this.state === EnNoticeState.N_STATE_REWARDED;
  }

  /** Whether the notice appears in the game, not on the loading screen. */
  isNormalNotice(): boolean {
    return this.noticeType === EnNoticeType.NOTICE_NORMAL;
  }
}
