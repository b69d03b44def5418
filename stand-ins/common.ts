import type { RewardedVideo, VideoHost } from '../src/platform/hosts/host-video-agent';
import type { LifeCycleHost } from '../src/platform/hosts/life-cycle';
import { checkArguments, nonEmptyText, refuseUnless } from './contract';
import type { StandIn, Verdict } from './stand-in';

/** Creates the methods that all hosts for mini-games and quick games have. */
export function createCommonHost(
  standIn: StandIn,
  answersVideoCalls = true,
): LifeCycleHost & VideoHost {
  const videos = new Map<string, RewardedVideo>();
  return {
    getLaunchOptionsSync: () => standIn.options.launch ?? { query: {} },
    onShow: (listener) => standIn.onShow.add(listener),
    offShow: (listener) => standIn.onShow.delete(listener),
    onHide: (listener) => standIn.onHide.add(listener),
    offHide: (listener) => standIn.onHide.delete(listener),
    createRewardedVideoAd(options) {
      checkArguments(options, { adUnitId: nonEmptyText });
      const video = videos.get(options.adUnitId) ?? createRewardedVideo(standIn, answersVideoCalls);
      videos.set(options.adUnitId, video);
      return video;
    },
  };
}

/**
 * A rewarded video. There is one object for each ad unit. It shows the video that was loaded last,
 * and only once. All hosts report what happens through events, but not all of them also return
 * promises.
 */
function createRewardedVideo(standIn: StandIn, answersCalls: boolean): RewardedVideo {
  const onLoad = new Set<() => void>();
  const onError = new Set<(failure: object) => void>();
  const onClose = new Set<Parameters<RewardedVideo['onClose']>[0]>();
  let state: 'empty' | 'loaded' | 'asked for' | 'shown' = 'empty';

  const load = () =>
    new Promise<void>((resolve) => {
      standIn.callSoon(() => {
        if (state === 'empty') state = 'loaded';
        for (const listener of onLoad) listener();
        resolve();
      });
    });
  const close = (wasWatched: boolean): void => {
    state = 'empty';
    // Some hosts pass nothing to the listener if the player has watched the whole video.
    for (const listener of onClose) listener(wasWatched ? undefined : { isEnded: false });
  };
  const begin = ({ no, times }: Verdict, resolve: () => void, reject: (why: object) => void) => {
    if (no === 'refuse') {
      state = 'empty';
      const failure = { errMsg: 'There is no video.', errCode: 1004 };
      for (const listener of onError) listener(failure);
      return reject(failure);
    }
    state = 'shown';
    resolve();
    if (times === 0) state = 'empty';
    for (let time = 0; time < times; time++) standIn.callSoon(() => close(!no));
  };
  const show = () =>
    new Promise<void>((resolve, reject) => {
      const heard = standIn.whileAppRuns(begin);
      const ask = () => standIn.decide('video').then((verdict) => heard(verdict, resolve, reject));
      // The `onLoad` listeners must be called first.
      standIn.callSoon(() => void ask());
    });
  const answer = (work: Promise<void>): Promise<void> | undefined => {
    if (answersCalls) return work;
    work.catch(() => {});
    return undefined;
  };

  return standIn.withChecks('video.', {
    load: () => answer(load()),
    show() {
      refuseUnless(state !== 'empty', 'no video is loaded');
      refuseUnless(state !== 'shown', 'the video is already on the screen');
      state = 'asked for';
      return answer(show());
    },
    onLoad: (listener) => void onLoad.add(listener),
    onError: (listener) => void onError.add(listener),
    onClose: (listener) => void onClose.add(listener),
  } satisfies RewardedVideo);
}
