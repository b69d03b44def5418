import { UnlimitedGiftModel } from '../../config/models';
import { ResourceType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';

export type Goods = pbMsg.UnlimitedGift;

export const MAX_SHOW_ITEM_COUNT = 6;
/**
 * Index of the table row from which the chain of goods repeats, if no row is marked as the start of
 * the loop.
 */
const LOOP_START = 10;

/**
 * Returns how the player pays for these goods. 'none' stands for a kind of payment that the shop
 * doesn't accept.
 */
export function paymentKind({ price, moneyType }: Goods): 'free' | 'money' | 'video' | 'none' {
  if (price < 1) return 'free';
  if (moneyType === ResourceType.Money) return 'money';
  return moneyType === ResourceType.Video ? 'video' : 'none';
}

export const rewardsOf = ({ orderGift }: Goods): pbMsg.RewardItem[] =>
  rewardsOfProps(String(orderGift));

/**
 * Appends the next rows of the table until the shelves are full. The chain repeats a part of the
 * table without end. An empty chain begins with the first row.
 */
export function fillChain(goods: readonly Goods[]): Goods[] {
  const rows = UnlimitedGiftModel.modelsArray;
  const loopStart = rows.find(({ bonusLoop }) => bonusLoop === 1) ?? rows[LOOP_START] ?? rows[0];
  const chain = [...goods];
  while (loopStart && chain.length < MAX_SHOW_ITEM_COUNT) {
    const last = rows.findIndex(({ id }) => id === chain.at(-1)?.id);
    chain.push(rows[last + 1] ?? loopStart);
  }
  return chain;
}
