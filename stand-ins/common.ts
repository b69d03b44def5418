import type { RewardedVideo, VideoHost } from '../src/platform/hosts/host-video-agent';
import type { LifeCycleHost } from '../src/platform/hosts/life-cycle';
import type { StandIn } from './stand-in';

/** What every mini-game and quick-game host has. */
export const commonHost = (standIn: StandIn): LifeCycleHost & VideoHost => ({
  getLaunchOptionsSync: () => standIn.options.launch ?? { query: {} },
  onShow: (listener) => standIn.onShow.add(listener),
  offShow: (listener) => standIn.onShow.delete(listener),
  onHide: (listener) => standIn.onHide.add(listener),
  offHide: (listener) => standIn.onHide.delete(listener),
  createRewardedVideoAd: () => rewardedVideo(standIn),
});

function rewardedVideo(standIn: StandIn): RewardedVideo {
  const listeners = new Set<Parameters<RewardedVideo['onClose']>[0]>();
  return {
    load: async () => {},
    async show() {
      const answer = await standIn.ask('video');
      if (answer === 'refuse') throw new Error('There is no video.');
      for (const listener of [...listeners]) listener({ isEnded: answer === 'agree' });
    },
    onClose: (listener) => listeners.add(listener),
    offClose: (listener) => listeners.delete(listener),
  };
}
