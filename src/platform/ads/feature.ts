/*
 * Connects rewarded videos to the login, the player's data and the windows. The login's reply
 * brings the pay tag, by which `GameAdManager` finds the daily limits, and the start of the status
 * bar makes the networks load videos in advance.
 */
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { playerPorts } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { statusBarStarted } from '../../ui/status/ports';
import { loginReplied, replyListener } from '../ports';
import { AdSDKManager } from './ad-sdk-manager';
import { GameAdManager } from './game-ad-manager';
import { adWindows } from './ports';
import { VideoResViewController } from './video-res-view-controller';

/** Videos that players can watch for a reward. */
export const adsFeature = defineFeature({
  managers: [GameAdManager],
  install(scope) {
    scope.add(
      loginReplied,
      replyListener(pbMsg.NsPayTagData, ({ tag, rechargeAmount }) => {
        GameAdManager.userPayTag = tag;
        // The amount arrives in fen: 12345 becomes 123.45 yuan, unless the device remembers more.
        GameAdManager.setUserRechargeAmount(rechargeAmount);
      }),
    );
    // Both values are static, so a new manager alone wouldn't reset them.
    scope.defer(GameAdManager.forgetPaymentHistory);
    scope.provide(playerPorts, { dailyVideoLimit: () => GameAdManager.instance.totalDailyLimit });
  },
  screens: {
    controllers: [VideoResViewController],
    views: {
      VideoResView: () => import('./video-res-view'),
    },
    install(scope) {
      scope.add(statusBarStarted, () => AdSDKManager.instance.onLoadAd());
      scope.provide(adWindows, {
        askVideoOrCoupon: async (spot) =>
          (await Entry.require(VideoResViewController).ask(spot)) ?? 'neither',
      });
    },
  },
});
