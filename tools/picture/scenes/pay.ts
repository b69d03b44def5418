/*
 * Opens a payment or video window over the main screen for a picture. The windows are reached
 * through the ports `payWindows` and `adWindows`. The scene doesn't await their answers, but waits
 * for the window and then for the number of seconds given in the state.
 */
import { RewardAdSpot } from '../../../src/platform/ads/ad-define';
import { adWindows } from '../../../src/platform/ads/ports';
import { payWindows } from '../../../src/platform/pay/ports';
import { PlayerManager } from '../../../src/player/player-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { pbMsg } from '../../../src/protocol/messages';
import { openGameWithStatusBar, openMainScreen, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

const rewards = [
  { type: pbMsg.EnRewardType.REWARD_TYPE_DIAMOND, amount: 3280 },
  { type: pbMsg.EnRewardType.REWARD_TYPE_POWER, amount: 200 },
  { type: pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId: '10004', amount: 1 },
].map((reward) => pbMsg.RewardItem.create(reward));

const states: Readonly<Record<string, () => unknown>> = {
  // 648 fen are 6.48 yuan.
  till: () => payWindows.showPaymentWindow({ name: '新手礼包', fen: 648, rewards }),
  closed: () => payWindows.showPaymentWindow(null),
  retry: () => payWindows.askRetry(),
  video: () => adWindows.playStandInVideo(),
  videoOrCoupon() {
    // Set before the question is asked, so that the player already has three of this resource.
    PlayerManager.instance.userResData.setResourceByType(ResourceType.Video, 3);
    return adWindows.askVideoOrCoupon(RewardAdSpot.VideoGetPower);
  },
};

/** Payments and videos. `--state` is a key of `states`. Seconds may follow, as in video-2.5. */
export const scene: Scene = async (context) => {
  // video-2.5 splits at the hyphen into video and 2.5. Without a second part the picture is taken
  // after one second.
  const [state = '', seconds = 1] = (context.state || 'till').split('-');
  await openGameWithStatusBar(context);
  await openMainScreen(context);
  void states[state]?.();
  await waitForWindow(context);
  await playSeconds(context, Number(seconds));
};

scene.shots = Object.keys(states);
