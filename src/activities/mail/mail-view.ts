/*
 * Shows the list of mails and keeps it current while the window is open. Opening it draws the
 * known mails at once and asks the server for newer ones. Their arrival comes back as the
 * mailbox's change event, on which the controller calls refresh. The rows are drawn from a copy of
 * the list that refresh takes.
 */
import { Entry } from '../../core/entry';
import { i18nLabel } from '../../core/i18n-label';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import {
  fade,
  fadeInNewContent,
  Label,
  ListView,
  Node,
  Prefab,
  registered,
  setGrey,
} from '../../engine';
import { mergeRewardsForDisplay } from '../../player/reward-tables';
import { BaseView, PLButton, pulseOnce } from '../../ui';
import { startGreeting } from '../../ui/greeting';
import { findParts } from '../../ui/parts';
import { showRewardTiles } from '../../ui/reward/prop-view';
import type { MailData } from './mail';
import { MailDetailViewController } from './mail-view-controller';
import { Mailbox } from './mailbox';

const rowNeeds = {
  subject: Label,
  note: Label,
  sealed: Node,
  opened: Node,
  dot: Node,
  gifts: Node,
  open_btn: PLButton,
};

/** Seconds from one request for new mails to the next. */
const REFRESH_INTERVAL = 20;

/** A row has room for this many rewards. The open mail shows all of them. */
const MAX_PREVIEWED = 2;

/** The window with the list of all mails. */
@registered('MailView')
export class MailView extends BaseView {
  private readonly parts = this.needs({
    banner: Node,
    greeting: i18nLabel,
    list: ListView,
    empty: Node,
    take_all_btn: PLButton,
    prop_view: Prefab,
  });
  /**
   * The list that the rows were counted from. The mailbox filters anew on each read and a mail can
   * expire between two reads, so a row's index is valid only for this array.
   */
  private mails: readonly MailData[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-views/mail';
  }

  private get hasUnclaimedGifts(): boolean {
    return this.mails.some(({ hasUnclaimedGift }) => hasUnclaimedGift);
  }

  refresh(): void {
    const { greeting, list, empty, take_all_btn } = this.parts;
    const { mails, hasUnreadOrGift } = Mailbox.instance;
    // Compares with the old list, so it must run before that is replaced. Going from 3 to 4 mails
    // fades the list in, while a deletion doesn't.
    if (mails.length > this.mails.length) fadeInNewContent(list.node);
    this.mails = mails;
    greeting.string = hasUnreadOrGift ? 'mail_postman' : 'mail_postman_idle';
    // Set after this.mails, from which the row renderer reads by index.
    list.numItems = mails.length;
    fade(empty, mails.length === 0);
    setGrey(take_all_btn.node, !this.hasUnclaimedGifts);
  }

  protected override onInit(): void {
    const { banner, greeting, list, take_all_btn } = this.parts;
    list.setItemRenderEvent((row, index) => this.fillRow(row, this.mails[index] as MailData));
    // Without a gift to claim, a touch sends no request and just pulses the greeting.
    take_all_btn.onTouchEnd = () =>
      this.hasUnclaimedGifts ? void Mailbox.instance.claimAllGifts() : pulseOnce(greeting.node);
    startGreeting(banner);
    // A mail may arrive while the player waits for it in this window.
    this.loopCall(
      REFRESH_INTERVAL,
      REFRESH_INTERVAL,
      () => this.isActive() && void Mailbox.instance.tryRefresh(),
    );
  }

  protected override onOpen(): void {
    this.refresh();
    // A failed request is reported here because the player has just opened the window. The
    // repeated requests fail silently. The window may have been closed before the answer came,
    // hence the check.
    void Mailbox.instance.tryRefresh().then((isFresh) => {
      if (!isFresh && this.isActive()) tip('inbox_offline');
    });
  }

  private fillRow(row: Node, mail: MailData): void {
    const parts = findParts(row, rowNeeds, 'A row of the mailbox');
    // isReward is also true for a mail without rewards once it was read. Without the first test,
    // such a mail would be noted as taken instead of showing its time left.
    const isTaken = mail.rewards.length > 0 && mail.isReward();
    // A gift that the server approved in time stays listed after the mail has expired, so -30
    // seconds are shown as 0.
    const timeLeft = TickManager.formatActivityButtonTime(Math.max(mail.secondsLeft, 0));
    parts.subject.string = mail.title;
    parts.note.string = i18nManager.getLabel(isTaken ? 'mail_taken' : 'mail_time_left', [timeLeft]);
    parts.sealed.active = mail.isSealed();
    parts.opened.active = !mail.isSealed();
    // The dot stays on an opened mail until its gift is claimed.
    parts.dot.active = mail.isSealed() || mail.hasUnclaimedGift;
    const gifts = mergeRewardsForDisplay(mail.rewards).slice(0, MAX_PREVIEWED);
    showRewardTiles(parts.gifts, this.parts.prop_view, gifts, isTaken);
    // Assigned on each fill, so a row that is reused for another mail opens that mail.
    parts.open_btn.onTouchEnd = () => Entry.require(MailDetailViewController).showView(mail);
  }
}
