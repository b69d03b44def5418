import { AudioManager } from '../../core/audio-manager';
import { Entry } from '../../core/entry';
import { clock, createRegistered, faults, stage, timers } from '../../engine';
import { playerPorts } from '../../player/ports';
import { HostTimeout, withHostTimeout } from '../hosts/host-call';
import { AdChannel, type SDKParameter } from '../sdk-info';
import type { RewardAdSpot, VideoEnd } from './ad-define';
import type { AdSDKAgent } from './ad-sdk-agent';

/** Seconds that a video may take to appear. */
const SHOW_TIMEOUT = 30;
/** Seconds that a video may take to end after it has appeared. */
const END_TIMEOUT = 120;
/**
 * Seconds after which a video surely covers the game. From then on, a touch of the game means that
 * the video is gone.
 */
const COVER_DELAY = 3;
/**
 * Seconds that a network still has to report the end of a video after the player has touched the
 * game again.
 */
const END_REPORT_DELAY = 1;

/** The ad networks of this build. The first one that has a video ready plays it. */
export class AdSDKManager {
  static readonly instance = new AdSDKManager();

  agents: readonly AdSDKAgent[] = [];

  /**
   * Creates the agents of the networks. A network whose agent is not part of the build is left out.
   */
  setup(infos: readonly SDKParameter<AdChannel>[]): void {
    this.agents = infos.flatMap((info) => {
      const agent = createRegistered<AdSDKAgent>(`Ad${AdChannel[info.channel]}SDKAgent`);
      agent?.init(info);
      return agent ?? [];
    });
  }

  /** Lets each network load a video in advance. */
  onLoadAd(): void {
    for (const agent of this.agents) agent.onLoadAd();
  }

  /**
   * Plays a video, and returns how it ended. If the network stays silent, the video counts as
   * failed after a while, or when the player touches the game again. The video may still appear
   * after that. If the player then watches it to its end, `onWatchedLate` is called.
   */
  async showRewardAd(spot: RewardAdSpot, onWatchedLate: () => void): Promise<VideoEnd> {
    const agent = this.agents.find((one) => one.isRewardAdReady(spot));
    if (!agent) return 'failed';
    const hideIndicator = playerPorts.showWaiting();
    const audio = Entry.getManager(AudioManager);
    let onShown = (): void => {};
    const shown = new Promise<true>((resolve) => {
      onShown = () => resolve(true);
    });
    let isAwaited = true;
    let stopWatching = (): void => {};
    let giveUp = (): void => {};
    const givenUp = new Promise<never>((_, reject) => {
      giveUp = () => reject(new HostTimeout('The player touched the game, so the video is gone.'));
    });
    const restoreSound = (): void => audio?.endSilence('video');
    const onTouch = (): void => {
      restoreSound();
      timers.delay(END_REPORT_DELAY, giveUp);
    };
    const playing = (async () => agent.showRewardAd(spot, onShown, () => isAwaited))();
    try {
      const first = await withHostTimeout(SHOW_TIMEOUT, Promise.race([shown, playing]));
      hideIndicator();
      if (first === true) {
        audio?.beginSilence('video');
        if (agent.coversGame) stopWatching = onTouchOnceCovered(onTouch);
      }
      return await withHostTimeout(END_TIMEOUT, Promise.race([playing, givenUp]));
    } catch (error) {
      if (!(error instanceof HostTimeout)) reportVideoError(error);
      else void playing.then((end) => end === 'watched' && onWatchedLate(), reportVideoError);
      return 'failed';
    } finally {
      isAwaited = false;
      hideIndicator();
      stopWatching();
      restoreSound();
    }
  }
}

/**
 * Calls `call` each time the player touches the game, but ignores the first seconds, in which the
 * video may not cover the game yet. Later touches show that the video is gone, even if the ad
 * network never reports its end. Returns a function that stops the calls.
 */
function onTouchOnceCovered(call: () => void): () => void {
  const covered = clock.time + COVER_DELAY;
  const watch = (): void => {
    if (clock.time >= covered) call();
  };
  stage.root.on('capture-start', watch);
  return () => stage.root.off('capture-start', watch);
}

const reportVideoError = (error: unknown): void => faults.report(error, 'A video');
