import { UnlimitedGiftModel } from '../../config/models';
import { ResourceType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';

export type Goods = pbMsg.UnlimitedGift;

export const MAX_SHOW_ITEM_COUNT = 6;
/** Where the loop begins when no row is marked. */
const LOOP_START = 10;

/** `none`: a kind of payment that the shop doesn't take. */
export function paymentKind({ price, moneyType }: Goods): 'free' | 'money' | 'video' | 'none' {
  if (price < 1) return 'free';
  if (moneyType === ResourceType.Money) return 'money';
  return moneyType === ResourceType.Video ? 'video' : 'none';
}

export const rewardsOf = ({ orderGift }: Goods): pbMsg.RewardItem[] =>
  rewardsOfProps(String(orderGift));

/** Appends the rows that follow, until the shelves are full. An empty chain begins with the table. */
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
