import { GiftBoxTriggerType, GiftQuotaType } from '../../src/store/gift-packs/pack-define';
import { eventGifts } from './event-packs';
import {
  fundGifts,
  offerBundleId,
  offerColumns,
  type PackName,
  packGoods,
  yuanWorth,
} from './offer-goods';
import type { Tables } from './rows';

const { Level, PowerEmpty, PowerEmptyInDay, DiamondShort, OnlineTime } = GiftBoxTriggerType;
const { Common, Day, Week, Forever } = GiftQuotaType;

const HOUR = 3600;

/**
 * Columns for a pack that is offered for `hours`. It can be offered again `rest` hours after the
 * offer began.
 */
const offerTimes = (trigger: GiftBoxTriggerType, threshold: number, hours: number, rest = 0) => ({
  Triggertype: [trigger],
  TriggeNum: [String(threshold)],
  countdown: hours * HOUR,
  winTime: rest * HOUR,
  isWindows: 1,
});

const atLevel = (level: number) => ({ ...offerTimes(Level, level, 48), pagetitle: 'level' });

/**
 * Gift packs: id, name, price in yuan, and how many a player can buy in which period. The store
 * shows them in this order. If several packs could be offered at once, the player is offered the
 * first of them.
 */
const packs: readonly (readonly [number, PackName, number, GiftQuotaType, number, object])[] = [
  [130001, 'gift_starter', 6, Forever, 1, atLevel(7)],
  [130002, 'gift_shopkeeper', 12, Forever, 1, atLevel(14)],
  [130003, 'gift_busy_lane', 30, Forever, 1, atLevel(20)],
  [130004, 'gift_famous', 45, Forever, 1, atLevel(30)],
  [130005, 'gift_master', 68, Forever, 1, atLevel(40)],
  [
    130006,
    'gift_energy_first',
    1,
    Forever,
    1,
    { ...offerTimes(PowerEmpty, 3, 2, 72), pagetitle: 'energy' },
  ],
  [
    130007,
    'gift_energy',
    6,
    Common,
    2,
    { ...offerTimes(PowerEmpty, 8, 2, 48), pagetitle: 'energy' },
  ],
  [
    130008,
    'gift_energy_great',
    18,
    Common,
    1,
    { ...offerTimes(PowerEmptyInDay, 7, 2, 72), pagetitle: 'energy' },
  ],
  [
    130009,
    'gift_diamonds',
    12,
    Day,
    1,
    { ...offerTimes(DiamondShort, 6, 1, 20), pagetitle: 'diamond' },
  ],
  [
    130010,
    'gift_break',
    3,
    Common,
    1,
    { ...offerTimes(OnlineTime, 1200, 3, 96), pagetitle: 'party' },
  ],
  [130011, 'gift_daily', 3, Day, 1, { pagetitle: 'basket' }],
  [130012, 'gift_weekly', 30, Week, 2, { pagetitle: 'basket' }],
];

/**
 * Tiers of the piggy bank. A full bank contains two and a half times as many diamonds as the store
 * sells for the same price.
 */
const banks = [
  { id: '190001', price: 6, limitScore: 150, rate: 15 },
  { id: '190002', price: 18, limitScore: 450, rate: 30 },
  { id: '190003', price: 30, limitScore: 750, rate: 40 },
  { id: '190004', price: 68, limitScore: 1700, rate: 60 },
];

const largeGiftFlag = (goods: readonly unknown[]): number => Number(goods.length > 2);

const storeGifts = packs.map(([id, giftname, price, type, limitNum, rest], index) => ({
  id: String(id),
  giftname,
  type,
  limitNum,
  ...offerColumns(price, packGoods[giftname]),
  weight: packs.length - index,
  ...rest,
}));

export const offers = {
  gifts: [...storeGifts, ...eventGifts],
  banks: banks.map((tier, index) => ({
    ...tier,
    level: index + 1,
    buyScore: tier.limitScore * 0.6,
    defaultScore: tier.limitScore / 10,
    switch: 1,
  })),
  growFunds: fundGifts.growth.map(([id, growLevel, goods]) => ({
    id: String(id),
    growLevel,
    growGift: offerBundleId(goods),
    superGift: largeGiftFlag(goods),
  })),
  lifelongFunds: fundGifts.lifelong.map(([id, lifelongLevel, goods]) => ({
    id: String(id),
    lifelongLevel,
    lifelongGift: offerBundleId(goods),
    MilestoneGift: largeGiftFlag(goods),
    rebateAmount: yuanWorth(goods),
  })),
} satisfies Tables;
