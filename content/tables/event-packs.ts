import { ActivityType } from '../../src/activities/activity-type';
import { GiftQuotaType } from '../../src/store/gift-packs/pack-define';
import { cardPackGoods, eventPackGoods, scratchPackGoods, soldFor } from './offer-goods';

/** The events that sell packs. The jigsaw's are `ActivityPackage`, mid-autumn's `Thanksgiving`. */
const sellers = [
  ActivityType.ActivityPackage,
  ActivityType.Balloon,
  ActivityType.Halloween,
  ActivityType.Firefly,
  ActivityType.Thanksgiving,
  ActivityType.Workshop,
  ActivityType.Candy,
];

/** Name, yuan, and how many one run sells. Energy is what every event is played with. */
const tiers = [
  ['event_pack_small', 6, 2],
  ['event_pack_middle', 18, 2],
  ['event_pack_great', 45, 1],
] as const;

const packGoods = { ...eventPackGoods, ...cardPackGoods, ...scratchPackGoods };

const packRows = (
  actType: ActivityType,
  type: GiftQuotaType,
  packs: readonly (readonly [name: keyof typeof packGoods, yuan: number, limit: number])[],
) =>
  packs.map(([giftname, price, limitNum], tier) => ({
    id: String(131000 + 10 * actType + tier),
    giftname,
    actType,
    type,
    limitNum,
    ...soldFor(price, packGoods[giftname]),
  }));

export const eventGifts = [
  ...sellers.flatMap((actType) => packRows(actType, GiftQuotaType.Common, tiers)),
  ...packRows(ActivityType.Scratch, GiftQuotaType.Common, [
    ['scratch_pack_small', 6, 2],
    ['scratch_pack_middle', 18, 2],
    ['scratch_pack_great', 45, 1],
  ]),
  // The album is always open, so its packs are renewed by the day.
  ...packRows(ActivityType.Card, GiftQuotaType.Day, [
    ['card_pack_small', 6, 2],
    ['card_pack_middle', 18, 2],
    ['card_pack_great', 45, 1],
  ]),
];
