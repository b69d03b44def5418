import { createNamed, faults } from '../../engine';
import { playerPorts } from '../../player/ports';
import { HostSilence, within } from '../hosts/host-call';
import { AdChannel, type SDKParameter } from '../sdk-info';
import type { RewardAdSpot, VideoEnd } from './ad-define';
import type { AdSDKAgent } from './ad-sdk-agent';

/** Seconds for which the player waits until a video comes up … */
const PATIENCE = 30;
/** … and from then on until its end. */
const LONGEST = 300;

/** The ad networks of this build; the first one that has a video plays it. */
export class AdSDKManager {
  static readonly instance = new AdSDKManager();

  agents: readonly AdSDKAgent[] = [];

  /** A network whose agent is not part of the build is left out. */
  setup(infos: readonly SDKParameter<AdChannel>[]): void {
    this.agents = infos.flatMap((info) => {
      const agent = createNamed<AdSDKAgent>(`Ad${AdChannel[info.channel]}SDKAgent`);
      agent?.init(info);
      return agent ?? [];
    });
  }

  onLoadAd(): void {
    for (const agent of this.agents) agent.onLoadAd();
  }

  /**
   * Settles also when the network stays silent. The video may still come up after that: one that is
   * then watched to its end is told to `onLate`.
   */
  async showRewardAd(spot: RewardAdSpot, onLate: () => void): Promise<VideoEnd> {
    const agent = this.agents.find((one) => one.isRewardAdReady(spot));
    if (!agent) return 'failed';
    const hideIndicator = playerPorts.showWaiting();
    let onShown = (): void => {};
    const shown = new Promise<void>((resolve) => {
      onShown = resolve;
    });
    const playing = (async () => agent.showRewardAd(spot, onShown))();
    try {
      await within(PATIENCE, Promise.race([shown, playing]));
      hideIndicator();
      return await within(LONGEST, playing);
    } catch (error) {
      if (!(error instanceof HostSilence)) report(error);
      else void playing.then((end) => end === 'watched' && onLate(), report);
      return 'failed';
    } finally {
      hideIndicator();
    }
  }
}

const report = (error: unknown): void => faults.report(error, 'A video');
