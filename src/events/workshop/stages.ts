import { StagerewardModel } from '../../config/models';
import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';

const stagesReached = (orders: number) =>
  StagerewardModel.modelsArray.filter(({ order }) => order <= orders);

/** Returns what a shift pays at its end if the player has delivered this many orders. */
export const shiftRewards = (deliveredOrders: number): pbMsg.RewardItem[] =>
  stagesReached(deliveredOrders).flatMap(({ reward }) => rewardsOfProps(reward));

/** Returns the progress in stages: 2.5 is half the way from the second stage to the third. */
export function fractionalStageCount(deliveredOrders: number): number {
  const reached = stagesReached(deliveredOrders);
  const next = StagerewardModel.modelsArray[reached.length];
  const from = reached.at(-1)?.order ?? 0;
  return reached.length + (next ? (deliveredOrders - from) / (next.order - from) : 0);
}
