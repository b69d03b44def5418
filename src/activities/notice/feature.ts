/*
 * Connects the notice board to the login, the drawer, the red dots and the popups. Notices among
 * the login replies replace the board's list. The other parts ask the window's controller, so they
 * all judge by the board's current notices.
 */
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { loginReplied, replyListener } from '../../platform/ports';
import { pbMsg } from '../../protocol/messages';
import { drawerLinks } from '../../ui/drawer/ports';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { popups } from '../popups/ports';
import { ShowViewTask } from '../popups/show-view-task';
import { NoticeBoard } from './notice-board';
import { NoticeViewController } from './notice-view-controller';

const noticeWindow = () => Entry.require(NoticeViewController);

/** Notices from the server to all players, some of them with a gift. */
export const noticeFeature = defineFeature({
  forLogin: [NoticeBoard],
  install(scope) {
    scope.add(
      loginReplied,
      replyListener(pbMsg.NsNewNotice, (news) => NoticeBoard.instance.replaceNotices(news)),
    );
  },
  screens: {
    controllers: [NoticeViewController],
    views: { NoticeView: () => import('./notice-view') },
    install(scope) {
      scope.provide(drawerLinks, {
        notice: {
          // The drawer opens all notices, including those without a gift.
          open: () => noticeWindow().showNormalNoticeView(true),
          isShown: () => noticeWindow().canShowView,
        },
      });
      scope.provide(redDots, { [RedDotType.Notice]: () => noticeWindow().hasNoticeReward() });
      scope.provide(popups, {
        NoticeViewTask: new ShowViewTask(NoticeViewController, {
          urgency: 'owed',
          // The same test as for the red dot. Notices without a gift don't cause a popup, and it
          // is no longer due once the last gift was granted.
          isDue: (controller) => controller.hasNoticeReward(),
          // Leaves out notices without a gift: of five notices with two gifts, the popup shows
          // two.
          open: (controller) => controller.showNormalNoticeView(false),
        }),
      });
    },
  },
});
