import { Entry } from '../../core/entry';
import { tip } from '../../core/tips-manager';
import { fade, fadeInNewContent, Node, Prefab, registered, setGrey } from '../../engine';
import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import { SDKManager } from '../../platform/sdk-manager';
import { BaseView, PLButton } from '../../ui';
import { LetterView } from './letter-view';
import type { MailData } from './mail';
import { MailViewController } from './mail-view-controller';
import { Mailbox } from './mailbox';

/**
 * The window of a single mail. The player can read it, claim its gift, delete it or turn to the
 * next one.
 */
@registered('MailDetailView')
export class MailDetailView extends BaseView<MailData> {
  private readonly parts = this.needs({
    letter: Node,
    reward: Node,
    delete_next: Node,
    reward_btn: PLButton,
    delete_btn: PLButton,
    next_btn: PLButton,
    prop_view: Prefab,
  });
  private readonly letter = this.addChildView(new LetterView(() => this.parts.prop_view));
  private mail!: MailData;

  override viewPrefabDirectory(): string {
    return 'remote/-views/mail';
  }

  private get mails(): MailViewController {
    return Entry.require(MailViewController);
  }

  protected override onInit(): void {
    const { letter, reward_btn, delete_btn, next_btn } = this.parts;
    this.letter.bindNode(letter);
    reward_btn.onTouchEnd = () => void this.claimGiftAndRefresh();
    next_btn.onTouchEnd = () => {
      const next = this.mails.findNextMailData(this.mail.id);
      if (!next) {
        tip('mail_postman_idle');
        return;
      }
      this.showAndMarkRead(next);
      fadeInNewContent(letter);
    };
    // Deletes the mail that was shown when the touch began, because another finger may turn to the
    // next mail before this one is lifted.
    delete_btn.chooseActionOnPress(() => {
      const { mail } = this;
      return () => {
        Mailbox.instance.deleteIfNoGiftLeft(mail);
        this.close();
      };
    });
  }

  protected override onOpen(mail: MailData): void {
    this.showAndMarkRead(mail);
    SDKManager.Analytics.trackEvent(AnalyticsSpot.OpenMail).parameter('mail_id', mail.id).flush();
  }

  private showAndMarkRead(mail: MailData): void {
    this.mail = mail;
    Mailbox.instance.markRead(mail);
    this.refresh();
  }

  private async claimGiftAndRefresh(): Promise<void> {
    await this.mails.rewardMail(this.mail);
    if (!this.isValid()) return;
    // The mail expired while it was open.
    if (this.mail.isHidden) this.close();
    else this.refresh();
  }

  private refresh(): void {
    const { mail, parts } = this;
    this.letter.showLetter(mail, mail.isReward());
    fade(parts.reward, mail.hasUnclaimedGift);
    fade(parts.delete_next, !mail.hasUnclaimedGift);
    setGrey(parts.next_btn.node, !this.mails.findNextMailData(mail.id));
  }
}
