import { tip } from '../../core/tips-manager';
import { statusPorts } from '../status/ports';
import type { Reward } from './reward-define';

/** For who is elsewhere and only sees items leave: where they wait. */
export function tellOfLane(rewards: readonly Reward[]): void {
  if (rewards.some((reward) => statusPorts.waitsInLane(reward))) tip('reward_in_lane');
}
