import { registered } from '../../engine';
import { BaseViewController, RedDotManager, RedDotType } from '../../ui';
import type { MailData } from './mail-data';
import type { MailDetailView } from './mail-detail-view';
import type { MailView } from './mail-view';
import { Mailbox } from './mailbox';

@registered('MailViewController')
export class MailViewController extends BaseViewController<MailView> {
  getMailRedDotVisible(): boolean {
    return Mailbox.instance.hasUnreadOrGift;
  }

  updateMailView(): void {
    this.loadedView?.refresh();
    RedDotManager.sendRedDotRefresh([RedDotType.Email]);
  }

  findNextMailData(id: string): MailData | undefined {
    const { mails } = Mailbox.instance;
    return mails[mails.findIndex((mail) => mail.id === id) + 1];
  }

  rewardMail(mail: MailData): Promise<void> {
    return Mailbox.instance.claimGift(mail);
  }

  deleteMailData(mail: MailData): void {
    Mailbox.instance.deleteIfNoGiftLeft(mail);
  }

  protected override onGameStart(): void {
    this.scope.add(Mailbox.instance.changed, () => this.updateMailView());
    this.updateMailView();
  }
}

@registered('MailDetailViewController')
export class MailDetailViewController extends BaseViewController<MailDetailView> {}
