import { createNamed, faults, timers } from '../../engine';
import { playerPorts } from '../../player/ports';
import { AdChannel, type SDKParameter } from '../sdk-info';
import type { RewardAdSpot, VideoEnd } from './ad-define';
import type { AdSDKAgent } from './ad-sdk-agent';

/** Seconds that a network gets to bring its video up. */
const PATIENCE = 30;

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

  /** Settles also when the network stays silent. */
  async showRewardAd(spot: RewardAdSpot): Promise<VideoEnd> {
    const agent = this.agents.find((one) => one.isRewardAdReady(spot));
    if (!agent) return 'failed';
    const hideIndicator = playerPorts.showWaiting();
    let timeout = 0;
    const stopWaiting = (): void => {
      timers.cancel(timeout);
      hideIndicator();
    };
    try {
      const silence = new Promise<VideoEnd>((resolve) => {
        timeout = timers.delay(PATIENCE, () => resolve('failed'));
      });
      return await Promise.race([agent.showRewardAd(spot, stopWaiting), silence]);
    } catch (error) {
      faults.report(error, 'A video');
      return 'failed';
    } finally {
      stopWaiting();
    }
  }
}
