import type { RewardedVideo, VideoHost } from '../src/platform/hosts/host-video-agent';
import type { LifeCycleHost } from '../src/platform/hosts/life-cycle';
import { check, insist, text } from './contract';
import type { StandIn, Verdict } from './stand-in';

/** What every mini-game and quick-game host has. */
export function commonHost(standIn: StandIn): LifeCycleHost & VideoHost {
  const videos = new Map<string, RewardedVideo>();
  return {
    getLaunchOptionsSync: () => standIn.options.launch ?? { query: {} },
    onShow: (listener) => standIn.onShow.add(listener),
    offShow: (listener) => standIn.onShow.delete(listener),
    onHide: (listener) => standIn.onHide.add(listener),
    offHide: (listener) => standIn.onHide.delete(listener),
    createRewardedVideoAd(options) {
      check(options, { adUnitId: text });
      const video = videos.get(options.adUnitId) ?? rewardedVideo(standIn);
      videos.set(options.adUnitId, video);
      return video;
    },
  };
}

/** There is one for each unit, and it shows what was loaded last, once. */
function rewardedVideo(standIn: StandIn): RewardedVideo {
  const listeners = new Set<Parameters<RewardedVideo['onClose']>[0]>();
  let state: 'empty' | 'loaded' | 'asked for' | 'shown' = 'empty';
  const close = (wasWatched: boolean): void => {
    state = 'empty';
    // Some hosts tell nothing of a video that was watched to its end.
    for (const listener of [...listeners]) listener(wasWatched ? undefined : { isEnded: false });
  };
  return standIn.watched('video.', {
    async load() {
      if (state === 'empty') state = 'loaded';
    },
    show() {
      insist(state !== 'empty', 'nothing is loaded');
      insist(state !== 'shown', 'it is on the screen already');
      state = 'asked for';
      return new Promise<void>((resolve, reject) => {
        const begin = standIn.heard((no: Verdict['no'], times: number) => {
          if (no === 'refuse') {
            state = 'empty';
            reject(new Error('There is no video.'));
          } else {
            state = 'shown';
            resolve();
            if (times === 0) state = 'empty';
            for (let time = 0; time < times; time++) standIn.soon(() => close(!no));
          }
        });
        void standIn.ask('video').then(({ no, times }) => begin(no, times));
      });
    },
    onClose: (listener) => void listeners.add(listener),
  } satisfies RewardedVideo);
}
