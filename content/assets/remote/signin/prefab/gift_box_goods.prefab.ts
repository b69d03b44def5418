import { rewardIcon } from '../../../../kit';

/**
 * Passes the name 'gift_box_goods' to the kit's shared reward icon builder.
 */
export const giftBoxGoods = rewardIcon('gift_box_goods');
