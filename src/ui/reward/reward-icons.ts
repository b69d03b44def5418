import {
  ChefMergeItemModel,
  MergeItemModel,
  MidAtumMergeItemModel,
  SummerItemModel,
} from '../../config/models';
import { formatTime } from '../../core/durations';
import { i18nManager } from '../../core/i18n-manager';
import { decorateTypeOfReward } from '../../player/decorations';
import { pbMsg } from '../../protocol/messages';
import { type Reward, RewardStyle } from './reward-define';

const { EnRewardType } = pbMsg;

interface Look {
  /**
   * Name of a picture in the atlas `common`. If the picture depends on the amount, this is a list
   * of pictures, each with the smallest amount for which it is used, largest first. If the picture
   * depends on the item, the keys are item ids.
   */
  readonly icon: string | readonly (readonly [from: number, icon: string])[] | ById;
  readonly heap?: string;
  /** Text key of the reward's name, or one key for each item id. */
  readonly name: string | ById;
}

type ById = Readonly<Record<string, string>>;

/** Pictures and names of the rewards that don't belong to any other feature. */
const looks: Readonly<Partial<Record<number, Look>>> = {
  [EnRewardType.REWARD_TYPE_COIN]: { icon: 'res_3', heap: 'icon_coins_6', name: 'reward_coin' },
  [EnRewardType.REWARD_TYPE_STAR]: { icon: 'res_0', name: 'reward_star' },
  [EnRewardType.REWARD_TYPE_CUP_STAR]: { icon: 'res_18', name: 'reward_cup_star' },
  [EnRewardType.REWARD_TYPE_POWER]: { icon: 'res_1', heap: 'award_tili', name: 'reward_energy' },
  [EnRewardType.REWARD_TYPE_DIAMOND]: {
    icon: 'res_2',
    heap: 'award_diamond',
    name: 'reward_diamond',
  },
  [EnRewardType.REWARD_TYPE_AD_COUPON]: { icon: 'icon_mgg01', name: 'reward_ad_coupon' },
  [EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE]: {
    icon: 'puzzle_omnipotent',
    name: 'reward_puzzle',
  },
  [EnRewardType.REWARD_TYPE_EGG_COIN]: {
    icon: [
      [19, 'egg_gold06'],
      [0, 'egg_gold'],
    ],
    name: 'reward_egg',
  },
  [EnRewardType.REWARD_TYPE_SCRATCH]: {
    icon: [
      [20, 'icon_disco_8'],
      [8, 'icon_disco_7'],
      [0, 'res_22'],
    ],
    name: 'reward_scratch',
  },
  [EnRewardType.REWARD_TYPE_HALLOWEEN]: {
    icon: [
      [10, 'icon_stick03'],
      [2, 'icon_stick02'],
      [0, 'icon_stick01'],
    ],
    name: 'reward_hammer',
  },
  [EnRewardType.REWARD_TYPE_HOTSALE_CARD]: {
    icon: {
      170001: 'icon_vip',
      170002: 'icon_month',
      170003: 'icon_month',
      170004: 'icon_month',
      170005: 'icon_ad',
      170020: 'icon_week_1',
    },
    name: {
      170001: 'card_trial',
      170002: 'card_vip',
      170003: 'card_vip',
      170004: 'card_vip',
      170005: 'card_ad',
      170020: 'card_pass',
    },
  },
};

const decorationNames: Readonly<Partial<Record<number, string>>> = {
  [EnRewardType.REWARD_TYPE_AVATAR_BOX]: 'reward_avatar_frame',
  [EnRewardType.REWARD_TYPE_BUSINESS_CARD]: 'reward_business_card',
};

/** Icon of rewards that have no picture, or whose picture hasn't loaded yet. */
export const UNKNOWN = 'icon/wrapped-gift';

/**
 * Returns the name of the reward's picture in the atlas `common`. Undefined if another feature has
 * the picture.
 */
export function rewardIconName(reward: Reward, style = RewardStyle.Defalut): string | undefined {
  const { icon, heap } = looks[reward.type] ?? {};
  if (heap && style === RewardStyle.Defalut) return heap;
  if (icon === undefined || typeof icon === 'string') return icon;
  if (Array.isArray(icon)) return icon.find(([from]) => reward.amount >= from)?.[1];
  return (icon as ById)[reward.itemId];
}

const itemTables = [MergeItemModel, SummerItemModel, ChefMergeItemModel, MidAtumMergeItemModel];

/** Value of `isCreator` for items that give a resource when they are collected. */
const RESOURCE_ITEM = 4;

function itemRowOf({ type, itemId }: Reward) {
  if (type !== EnRewardType.REWARD_TYPE_MERGE_ITEM) return undefined;
  return itemTables.map((table) => table.getModelById(itemId)).find((row) => row);
}

/**
 * Returns the reward's name as players read it, or an empty text if the reward has no name of its
 * own.
 */
export function rewardName(reward: Reward): string {
  const piece = reward.type === EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE && Number(reward.itemId);
  if (piece) return i18nManager.getLabel('reward_piece', [piece]);
  const name = looks[reward.type]?.name ?? decorationNames[reward.type];
  const key = itemRowOf(reward)?.name ?? (typeof name === 'object' ? name[reward.itemId] : name);
  return key ? i18nManager.getLabel(key) : '';
}

/**
 * Returns the text next to a reward: the value of an item that contains a resource, the duration of
 * a decoration, or for everything else the number of pieces if there is more than one.
 */
export function rewardAmountText(reward: Reward): string {
  const { amount } = reward;
  // A decoration with an amount below 0 never expires.
  if (isDecoration(reward)) return amount > 0 ? formatTime(amount, true) : '';
  const row = itemRowOf(reward);
  if (row?.isCreator === RESOURCE_ITEM) return `+${row.useResnum * amount}`;
  return amount > 1 ? `×${amount}` : '';
}

const isDecoration = ({ type }: Reward): boolean => decorateTypeOfReward(type) !== undefined;
