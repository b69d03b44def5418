import { WeightRandom } from '../../board/model/weight-random';
import { ScratchModel } from '../../config/models';
import { random } from '../../engine';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { ScratchBoardGridSize, ScratchGroup } from './scratch-define';

/*
 * The odds of a card. No grid holds anything until it is scratched, so the record can't tell where
 * the prizes lie; each is as likely under one hidden grid as under any other.
 */

type Card = pbMsg.ScratchData;

interface CardPrize {
  readonly configId: string;
  readonly isFound: boolean;
}

export const rewardsOf = (configId: string): pbMsg.RewardItem[] =>
  rewardsOfProps(ScratchModel.getModelById(configId)?.propId ?? '');

export const isBigReward = (configId: string): boolean =>
  ScratchModel.getModelById(configId)?.group === ScratchGroup.BIG;

export const hiddenGrids = ({ grids }: Card): pbMsg.ScratchGrid[] =>
  grids.filter(({ configId }) => !configId);

/** The big prize, and the second, which takes turns from card to card. */
export function prizesOf(card: Card): readonly [big: CardPrize, second: CardPrize] {
  const { prizeConfigId, normalRefreshTimes, grids } = card;
  const seconds = rowsOf(ScratchGroup.SECOND);
  return [
    { configId: prizeConfigId, isFound: grids.some(({ configId }) => configId === prizeConfigId) },
    {
      configId: seconds[normalRefreshTimes % seconds.length]?.id ?? '',
      isFound: card.hadSecondPrize,
    },
  ];
}

/** A new card never has the big prize of the last: changing it is what a paid one is for. */
export function dealCard(card: Card): void {
  const { width, height } = ScratchBoardGridSize;
  card.grids = Array.from({ length: width * height }, (_, index) =>
    pbMsg.ScratchGrid.create({ x: index % width, y: Math.floor(index / width) }),
  );
  card.prizeConfigId = drawPrize(ScratchGroup.BIG, card.prizeConfigId);
  card.hadSecondPrize = false;
  card.normalRefreshTimes++;
}

/** Decides what a hidden grid holds, and enters it in the run's record. */
export function drawGridPrize(card: Card, grid: pbMsg.ScratchGrid): void {
  const prizes = prizesOf(card);
  const waiting = prizes.filter(({ isFound }) => !isFound);
  const prize = waiting[random.between(0, hiddenGrids(card).length - 1)];
  grid.configId = prize?.configId ?? drawPrize(ScratchGroup.SMALL);
  card.hadSecondPrize ||= prize === prizes[1];
  card.rewardConfigs.push(grid.configId);
}

const rowsOf = (group: ScratchGroup) =>
  ScratchModel.modelsArray.filter((row) => row.group === group);

function drawPrize(group: ScratchGroup, except = ''): string {
  const rows = rowsOf(group).filter(({ id }) => id !== except);
  return new WeightRandom().addItems(...rows).next()?.id ?? except;
}
