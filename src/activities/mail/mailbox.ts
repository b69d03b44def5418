import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { hook } from '../../core/port';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import { SDKManager } from '../../platform/sdk-manager';
import { latestGifts } from '../../player/mail-ids';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerHooks } from '../../player/ports';
import { GetType, OrderType } from '../../player/resource-type';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { createRetryingRefresh } from '../refresh-on-new-day';
import { failureTextKey, getApprovalOrExplain, grantAndShowNewGifts } from './gifts';
import { MailData, MailState } from './mail';

const { EnMid } = pbMsg;

/**
 * The preferences with the ids of read and deleted mails. This device remembers both, because the
 * server has no request for them.
 */
const markKeys = [
  [MailState.READ, 'mails_read'],
  [MailState.DELETED, 'mails_deleted'],
] as const;

/** The player's mails, and everything that can be done with them. */
@registered('Mailbox')
export class Mailbox extends BaseController {
  readonly changed = hook('mailbox.changed');
  /** Null until the server has sent the mails. */
  private all: readonly MailData[] | null = null;
  private readonly marks = new Map<string, MailState>();

  static get instance(): Mailbox {
    return Entry.require(Mailbox);
  }

  /** The mails that aren't deleted or expired, the newest first. */
  get mails(): MailData[] {
    return this.all?.filter(({ isHidden }) => !isHidden) ?? [];
  }

  get hasUnreadOrGift(): boolean {
    return this.mails.some((mail) => mail.hasUnclaimedGift || mail.isSealed());
  }

  replaceMails({ emails }: pbMsg.NsEmailList): void {
    this.all = emails.map((email) => new MailData(email, this.marks));
  }

  /** Asks the server for the mails. Returns whether it replied. */
  async tryRefresh(): Promise<boolean> {
    // The server sends the prize of a finished race only after the uploaded record says how the
    // race ended.
    await PlayerManager.ensureUploadThisSession();
    const { reply } = await askServer(EnMid.MID_NC_EMAIL_LIST, pbMsg.NsEmailList);
    if (!reply) return false;
    this.replaceMails(reply);
    this.changed.emit();
    return true;
  }

  /**
   * Marks a mail as read. A mail without rewards is then finished, so this is also saved in the
   * record and reported to the server.
   */
  markRead(mail: MailData): void {
    if (!mail.isSealed()) return;
    if (mail.rewards.length === 0) {
      PlayerManager.instance.userResData.addOrderId(OrderType.Mail, mail.id);
      PlayerManager.sync();
      void askServer(pbMsg.NcTakeEmail.create({ emailId: mail.id }));
    }
    this.saveMailState(mail, MailState.READ);
  }

  async claimGift(mail: MailData): Promise<void> {
    if (!mail.hasUnclaimedGift) return;
    const isAllowed = await getApprovalOrExplain(
      mail,
      pbMsg.NcTakeEmail.create({ emailId: mail.id }),
    );
    // Also called without a gift to grant, because the list must be refreshed if the mail has
    // expired.
    this.grantAndShowGifts(isAllowed ? [mail] : []);
  }

  async claimAllGifts(): Promise<void> {
    const asking = askServer(EnMid.MID_NC_TAKE_ALL_EMAIL, pbMsg.NsTakeAllEmail);
    const { reply, code } = await withWaitingScreen(asking);
    if (!reply) return tip(failureTextKey(code));
    const mails = this.all?.filter(({ id }) => reply.takeEmails.includes(id)) ?? [];
    if (this.grantAndShowGifts(mails) > 0) return;
    if (mails.some(({ hasUnclaimedGift }) => hasUnclaimedGift)) tip('inbox_too_new');
    else if (reply.invalidEmails.length > 0) tip('inbox_expired');
  }

  deleteIfNoGiftLeft(mail: MailData): void {
    if (!mail.hasUnclaimedGift) this.saveMailState(mail, MailState.DELETED);
  }

  protected override onGameStart(): void {
    // The server sends some mails only after it has received the player's record, which happens
    // after the login. So the mails are requested again here. They are also requested each day, for
    // players who never close the game.
    const ask = createRetryingRefresh(() => this.tryRefresh());
    this.scope.add(playerHooks.dayBegan, ask);
    void ask();
    const listed = this.all && new Set(this.all.map(({ id }) => id));
    const isOver = (id: string) => listed !== null && !listed.has(id);
    const { userResData } = PlayerManager.instance;
    const gifts = latestGifts(userResData.getOrderIdsByType(OrderType.Mail));
    const kept = new Set(gifts.map(({ mailId }) => mailId));
    userResData.cleanOrderIds(OrderType.Mail, (id) => isOver(id) && !kept.has(id));
    for (const [state, key] of markKeys) {
      const ids = PlayerPrefs.getString(key, '').split('|');
      for (const id of ids) if (id && !isOver(id)) this.marks.set(id, state);
    }
  }

  private grantAndShowGifts(mails: readonly MailData[]): number {
    const paid = grantAndShowNewGifts(mails, OrderType.Mail, GetType.Mail);
    for (const { id } of paid) {
      SDKManager.Analytics.trackEvent(AnalyticsSpot.CollectMail).parameter('mail_id', id).flush();
    }
    this.changed.emit();
    return paid.length;
  }

  private saveMailState({ id }: MailData, state: MailState): void {
    this.marks.set(id, state);
    for (const [kind, key] of markKeys) {
      const ids = [...this.marks.keys()].filter((one) => this.marks.get(one) === kind);
      PlayerPrefs.setString(key, ids.join('|'));
    }
    this.changed.emit();
  }
}
