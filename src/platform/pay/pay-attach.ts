import { pbMsg } from '../../protocol/messages';
import type { PayRequest } from './pay-define';

const { EnRewardType } = pbMsg;

/**
 * Returns the goods of an order in the form that the customer service reads. Cards are joined into
 * one field, because the length of the text is limited.
 */
export function getPayAttachStr({ rewards = [] }: Pick<PayRequest, 'rewards'>): string {
  if (rewards.length === 0) return '{}';
  if (rewards[0]?.type === EnRewardType.REWARD_TYPE_CARD) {
    const cards = rewards.map(({ type, itemId, amount }) => `${type}_${itemId}_${amount}`);
    return JSON.stringify({ rewards: [{ item_id: cards.join('|') }] });
  }
  return JSON.stringify({
    rewards: rewards.map(({ type, itemId, amount }) => ({ type, item_id: itemId, amount })),
  });
}

/**
 * Reads the goods from a text of `getPayAttachStr`. An unreadable text gives an empty list, and an
 * unreadable entry becomes a reward of type 0.
 */
export function readPayAttach(text: string): pbMsg.RewardItem[] {
  return parse(text).flatMap(({ type, item_id: id, amount }) => {
    if (type !== undefined) return rewardOf(type, id, amount);
    return String(id ?? '')
      .split('|')
      .map((card) => rewardOf(...card.split('_')));
  });
}

const rewardOf = (type?: unknown, itemId: unknown = '', amount?: unknown): pbMsg.RewardItem =>
  pbMsg.RewardItem.create({
    type: Number(type) || 0,
    itemId: String(itemId),
    amount: Number(amount) || 0,
  });

function parse(text: string): readonly Readonly<Record<string, unknown>>[] {
  try {
    const { rewards } = Object(JSON.parse(text));
    return Array.isArray(rewards) ? rewards.map(Object) : [];
  } catch {
    return [];
  }
}
