import { AudioManager } from '../../core/audio-manager';
import { Entry } from '../../core/entry';
import { clock, createRegistered, faults, stage, timers } from '../../engine';
import { playerPorts } from '../../player/ports';
import { HostTimeout, withHostTimeout } from '../hosts/host-call';
import { AdChannel, type SDKParameter } from '../sdk-info';
import type { RewardAdSpot, VideoEnd } from './ad-define';
import type { AdSDKAgent } from './ad-sdk-agent';

/** Seconds for which the player waits for a video to come up … */
const SHOW_TIMEOUT = 30;
/** … and then for its end. */
const END_TIMEOUT = 120;
/** Seconds after which it surely covers the game: a tap on the game then means that it is over. */
const COVER_DELAY = 3;
/** Seconds by which the news of its end may be late. */
const END_REPORT_DELAY = 1;

/** The ad networks of this build; the first one that has a video plays it. */
export class AdSDKManager {
  static readonly instance = new AdSDKManager();

  agents: readonly AdSDKAgent[] = [];

  /** A network whose agent is not part of the build is left out. */
  setup(infos: readonly SDKParameter<AdChannel>[]): void {
    this.agents = infos.flatMap((info) => {
      const agent = createRegistered<AdSDKAgent>(`Ad${AdChannel[info.channel]}SDKAgent`);
      agent?.init(info);
      return agent ?? [];
    });
  }

  onLoadAd(): void {
    for (const agent of this.agents) agent.onLoadAd();
  }

  /**
   * Settles also when the network stays silent, at the latest when the player touches the game again. The
   * video may still come up after that: one that is then watched to its end is told to `onLate`.
   */
  async showRewardAd(spot: RewardAdSpot, onLate: () => void): Promise<VideoEnd> {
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
      giveUp = () => reject(new HostTimeout('The game is in view again.'));
    });
    const hearAgain = (): void => audio?.endSilence('video');
    const onTouch = (): void => {
      hearAgain();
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
      else void playing.then((end) => end === 'watched' && onLate(), reportVideoError);
      return 'failed';
    } finally {
      isAwaited = false;
      hideIndicator();
      stopWatching();
      hearAgain();
    }
  }
}

/** The news of a video's end may never come, but a touch of the game that it covered tells that it is gone. */
function onTouchOnceCovered(call: () => void): () => void {
  const covered = clock.time + COVER_DELAY;
  const watch = (): void => {
    if (clock.time >= covered) call();
  };
  stage.root.on('capture-start', watch);
  return () => stage.root.off('capture-start', watch);
}

const reportVideoError = (error: unknown): void => faults.report(error, 'A video');
