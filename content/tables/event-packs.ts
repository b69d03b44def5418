import { ActivityType } from '../../src/activities/activity-type';
import { GiftQuotaType } from '../../src/store/gift-packs/pack-define';
import {
  cardPackGoods,
  eventPackGoods,
  offerColumns,
  type PackGoods,
  scratchPackGoods,
} from './offer-goods';

/** Size, price in yuan, and how often a player can buy the pack during a run. */
const tiers = [
  ['small', 6, 2],
  ['middle', 18, 2],
  ['great', 45, 1],
] as const;

/**
 * Rows for the gift packs of a live event. `giftname` is the title of the window that sells them,
 * and also the product's name in the payment window.
 */
const packRows = (
  actType: ActivityType,
  giftname: string,
  goods: PackGoods = eventPackGoods,
  type = GiftQuotaType.Common,
) =>
  tiers.map(([size, price, limitNum], tier) => ({
    id: String(131000 + 10 * actType + tier),
    giftname,
    actType,
    type,
    limitNum,
    ...offerColumns(price, goods[size]),
  }));

export const eventGifts = [
  // `ActivityPackage` stands for the jigsaw event.
  ...packRows(ActivityType.ActivityPackage, 'jigsaw_pack_title'),
  ...packRows(ActivityType.Balloon, 'balloon_pack'),
  ...packRows(ActivityType.Halloween, 'halloween_pack'),
  ...packRows(ActivityType.Firefly, 'firefly_pack'),
  ...packRows(ActivityType.Thanksgiving, 'mid_autumn_pack'),
  ...packRows(ActivityType.Workshop, 'workshop_pack'),
  ...packRows(ActivityType.Candy, 'candy_pack'),
  ...packRows(ActivityType.Scratch, 'scratch_pack', scratchPackGoods),
  // Other packs have a limit for each run of their live event. The album is always open, so the
  // limits of its packs reset daily.
  ...packRows(ActivityType.Card, 'album_packs', cardPackGoods, GiftQuotaType.Day),
];
