import { defineFeature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { startHooks } from '../core/ports';
import { timers } from '../engine';
import { playerPorts } from '../player/ports';
import { pbMsg } from '../protocol/messages';
import { gameControl, RESTART_TIMEOUT } from '../protocol/ports';
import { LoadingManager } from '../ui/loading-manager';
import { viewPorts } from '../ui/ports';
import type { AnalyticsValue } from './analytics/analytics-sdk-agent';
import { LoginBanPromptView } from './front/login-ban-prompt-view';
import { LoginBanPromptViewController } from './front/login-ban-prompt-view-controller';
import { LoginNoticeViewController } from './front/login-notice-view-controller';
import { LoginTipsView } from './front/login-tips-view';
import { LoginTipsViewController } from './front/login-tips-view-controller';
import { PlayerChoiceViewController } from './front/player-choice-view-controller';
import { PrivacyDetailViewController } from './front/privacy-detail-view-controller';
import { PrivacyViewController } from './front/privacy-view-controller';
import { warnIfStorageFull } from './login/warn-if-storage-full';
import { letMainScreenUseHost } from './main-screen-ties';
import { PlatformManager } from './platform-manager';
import { loginReplied, replyListener } from './ports';
import { SDKManager } from './sdk-manager';
import { ServerConfigManager } from './server-config-manager';

/** The services that the host offers, and the dialogs of the login. */
export const platformFeature = defineFeature({
  managers: [ServerConfigManager],
  install(scope) {
    const { Analytics } = SDKManager;
    scope.add(startHooks.warmUp, warnIfStorageFull);
    scope.provide(gameControl, {
      exitGame: () => PlatformManager.instance.platform.exitGame(),
      restartGame() {
        // On a slow network the old page stays open until the new one loads, and nothing that is
        // played in that time gets saved. So the loading indicator blocks the game.
        const loading = Entry.getManager(LoadingManager);
        const handle = loading?.showLoading();
        timers.delay(RESTART_TIMEOUT, () => loading?.hideLoading(handle));
        PlatformManager.instance.platform.restartGame();
      },
      isUpdatedByStore: () => PlatformManager.instance.platform.isUpdatedByStore(),
      androidNativeChannel: () => SDKManager.sdkInfo?.android_native_channel ?? '',
    });
    scope.defer(() => Analytics.shutDown());
    scope.provide(viewPorts, { report });
    scope.provide(playerPorts, {
      report,
      addToReports: (name, read) => Analytics.setCommonParameterGetter(name, read),
    });
  },
  screens: {
    forLogin: [
      LoginTipsViewController,
      PrivacyViewController,
      PrivacyDetailViewController,
      LoginNoticeViewController,
      LoginBanPromptViewController,
      PlayerChoiceViewController,
    ],
    views: {
      PrivacyView: () => import('./front/privacy-view'),
      PrivacyDetailView: () => import('./front/privacy-detail-view'),
      PlayerChoiceView: () => import('./front/player-choice-view'),
      LoginNoticeView: () => import('./front/login-notice-view'),
      // These dialogs report a failed login. Their code is part of the first download, because the
      // network may be down by then.
      LoginTipsView: async () => LoginTipsView,
      LoginBanPromptView: async () => LoginBanPromptView,
    },
    install(scope) {
      letMainScreenUseHost(scope);
      const readNotices = ({ notices }: pbMsg.NsNewNotice) =>
        Entry.require(LoginNoticeViewController).setLoginNoticeDatas(notices);
      scope.add(loginReplied, replyListener(pbMsg.NsNewNotice, readNotices));
    },
  },
});

/** Reports an analytics event for lower layers, which can't import the analytics. */
function report(event: string, parameters: Readonly<Record<string, AnalyticsValue>>): void {
  const building = SDKManager.Analytics.trackEvent(event);
  for (const [key, value] of Object.entries(parameters)) building.parameter(key, value);
  building.flush();
}
