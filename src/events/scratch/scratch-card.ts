import { WeightRandom } from '../../board/model/weight-random';
import { ScratchModel } from '../../config/models';
import { random } from '../../engine';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { ScratchBoardGridSize, ScratchGroup } from './scratch-define';

/*
 * The odds of a card. What a cell holds is decided only when it is scratched, so the record can't
 * reveal where the prizes are. Each prize is equally likely under every hidden cell.
 */

type Card = pbMsg.ScratchData;

interface CardPrize {
  readonly configId: string;
  readonly isFound: boolean;
}

export const rewardsOf = (prizeId: string): pbMsg.RewardItem[] =>
  rewardsOfProps(ScratchModel.getModelById(prizeId)?.propId ?? '');

export const isBigReward = (prizeId: string): boolean =>
  ScratchModel.getModelById(prizeId)?.group === ScratchGroup.BIG;

export const hiddenGrids = ({ grids }: Card): pbMsg.ScratchGrid[] =>
  grids.filter(({ configId }) => !configId);

/**
 * Returns the card's big prize and its second prize. The table has several second prizes, and each
 * new card gets the next one.
 */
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

/**
 * The new card's big prize differs from the last card's, because players pay for a new card to get
 * another one.
 */
export function startNewCard(card: Card): void {
  const { width, height } = ScratchBoardGridSize;
  card.grids = Array.from({ length: width * height }, (_, index) =>
    pbMsg.ScratchGrid.create({ x: index % width, y: Math.floor(index / width) }),
  );
  card.prizeConfigId = pickRandomPrize(ScratchGroup.BIG, card.prizeConfigId);
  card.hadSecondPrize = false;
  card.normalRefreshTimes++;
}

/** Decides which prize a hidden cell contains, and adds it to the record. */
export function pickGridPrize(card: Card, grid: pbMsg.ScratchGrid): void {
  const prizes = prizesOf(card);
  const waiting = prizes.filter(({ isFound }) => !isFound);
  const prize = waiting[random.integerBetween(0, hiddenGrids(card).length - 1)];
  grid.configId = prize?.configId ?? pickRandomPrize(ScratchGroup.SMALL);
  card.hadSecondPrize ||= prize === prizes[1];
  card.rewardConfigs.push(grid.configId);
}

const rowsOf = (group: ScratchGroup) =>
  ScratchModel.modelsArray.filter((row) => row.group === group);

function pickRandomPrize(group: ScratchGroup, except = ''): string {
  const rows = rowsOf(group).filter(({ id }) => id !== except);
  return new WeightRandom().addItems(...rows).next()?.id ?? except;
}
