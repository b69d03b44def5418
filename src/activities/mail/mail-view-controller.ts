/*
 * Links the mail windows to the mailbox, which holds the mails itself. From the start of the game,
 * each change of the mailbox redraws the loaded list and refreshes the red dot.
 */
import { registered } from '../../engine';
import { BaseViewController, RedDotManager, RedDotType } from '../../ui';
import type { MailData } from './mail';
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
  }

  findNextMailData(id: string): MailData | undefined {
    const { mails } = Mailbox.instance;
    // After the last mail the index is past the end, which gives undefined. For an id that is no
    // longer listed, -1 + 1 gives the first mail.
    return mails[mails.findIndex((mail) => mail.id === id) + 1];
  }

  rewardMail(mail: MailData): Promise<void> {
    return Mailbox.instance.claimGift(mail);
  }

  protected override onGameStart(): void {
    const refresh = () => {
      this.updateMailView();
      RedDotManager.sendRedDotRefresh([RedDotType.Email]);
    };
    this.scope.add(Mailbox.instance.changed, refresh);
    // Needed once here, because mails from the login were stored without a change event.
    refresh();
  }
}

@registered('MailDetailViewController')
export class MailDetailViewController extends BaseViewController<MailDetailView> {}
