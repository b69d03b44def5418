import { PrefUtils } from '../../core/pref-utils';
import { PromiseError } from '../../core/promise-error';
import { registered } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import { PlatformManager } from '../platform-manager';
import type { LoginNoticeView } from './login-notice-view';

const { NOTICE_LOADING_GAME, NOTICE_LOADING_NOT_GAME } = pbMsg.EnNoticeType;
const SEEN_KEY = 'login_notices_seen';

/**
 * Shows the server's notices before the game begins. Players see each notice one time, except for
 * the one that says that the game is closed.
 */
@registered('LoginNoticeViewController')
export class LoginNoticeViewController extends BaseViewController<LoginNoticeView> {
  private notices: readonly pbMsg.Notice[] = [];

  setLoginNoticeDatas(notices: readonly pbMsg.Notice[]): void {
    this.notices = notices;
  }

  /**
   * Shows all new notices, except for one that closes the game. Resolves when the player has read
   * them.
   */
  async tryShowLoginNoticeView(): Promise<void> {
    const seen = new Set(PrefUtils.getString(SEEN_KEY, '').split('\n'));
    const wanted = this.notices.filter(({ noticeType }) => noticeType === NOTICE_LOADING_GAME);
    const read: string[] = [];
    for (const notice of wanted) {
      // A notice that can't be shown doesn't keep the player out. It is tried again at the next
      // start.
      if (seen.has(notice.id) || (await this.showUntilClosed(notice))) read.push(notice.id);
    }
    if (wanted.length > 0) PrefUtils.setString(SEEN_KEY, read.join('\n'));
  }

  /**
   * If a notice says that the game is closed, shows it, restarts the game afterwards, and rejects.
   */
  async turnAwayIfGameIsClosed(): Promise<void> {
    const closed = this.notices.find(({ noticeType }) => noticeType === NOTICE_LOADING_NOT_GAME);
    if (!closed) return;
    // Restart only if the player was told why. Otherwise they would see the game restart again and
    // again for no reason.
    if (await this.showUntilClosed(closed)) PlatformManager.instance.platform.restartGame();
    throw new PromiseError(`The game is closed: ${closed.title}`);
  }
}
