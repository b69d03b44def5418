import { PrefUtils } from '../../core/pref-utils';
import { PromiseError } from '../../core/promise-error';
import { registered } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import { PlatformManager } from '../platform-manager';
import type { LoginNoticeView } from './login-notice-view';

const { NOTICE_LOADING_GAME, NOTICE_LOADING_NOT_GAME } = pbMsg.EnNoticeType;
const SEEN_KEY = 'login_notices_seen';

/** News that the server wants to be read before the game begins, each once. */
@registered('LoginNoticeViewController')
export class LoginNoticeViewController extends BaseViewController<LoginNoticeView> {
  private notices: readonly pbMsg.Notice[] = [];
  private goOn: (() => void) | null = null;

  setLoginNoticeDatas(notices: readonly pbMsg.Notice[]): void {
    this.notices = notices;
  }

  /** Settles when all of them were read; fails when one says that the game is closed. */
  async tryShowLoginNoticeView(): Promise<void> {
    const seen = new Set(PrefUtils.getString(SEEN_KEY, '').split('\n'));
    const wanted = this.notices.filter(({ noticeType }) => noticeType === NOTICE_LOADING_GAME);
    const read: string[] = [];
    for (const notice of wanted) {
      if (seen.has(notice.id) || (await this.letRead(notice))) read.push(notice.id);
    }
    if (wanted.length > 0) PrefUtils.setString(SEEN_KEY, read.join('\n'));

    const closed = this.notices.find(({ noticeType }) => noticeType === NOTICE_LOADING_NOT_GAME);
    if (!closed) return;
    // Whoever could not be told why would see the game begin again and again.
    if (await this.letRead(closed)) PlatformManager.instance.platform.restartGame();
    throw new PromiseError(`The game is closed: ${closed.title}`);
  }

  override viewDidDisappear(): void {
    this.goOn?.();
  }

  /** Returns false for one that can't be shown, which doesn't keep the player out. */
  private async letRead(notice: pbMsg.Notice): Promise<boolean> {
    const closing = new Promise<void>((resolve) => {
      this.goOn = resolve;
    });
    const isShown = await this.showSoon(notice);
    if (isShown) await closing;
    return isShown;
  }
}
