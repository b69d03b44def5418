import { energy } from './balance';
import { packs, prize, videoBoxBundle, videoBoxes } from './bundles';
import { thing } from './chain';
import { resource } from './kinds';
import { gift, hourglass, kitchen, power, saw, star, tree, wand } from './main-chains';
import type { Tables } from './rows';

const section = { daily: 1, power: 5, diamonds: 6 } as const;
/** Renewed at midnight; the videos for energy come back more often. */
const daily = { RefreshType: 1, RefreshTime: '0' };

const good = (id: number, type: number, items: string, amount: number) => ({
  id: String(id),
  type,
  items,
  itemsnum: String(amount),
});

const shops = [
  {
    ...good(1090113, section.power, String(resource.power), energy.refill),
    ...daily,
    moneyType: resource.diamond,
    price: energy.refillPrice,
    limitNum: -1,
  },
  {
    ...good(1090114, section.power, String(resource.power), 25),
    RefreshType: 1,
    RefreshTime: '0,6,12,18',
    moneyType: resource.video,
    limitNum: 3,
    CDTime: 180,
  },
  // Six things a day, two of them for nothing or a video.
  ...(
    [
      [thing(power, 3), 1, resource.diamond, 0, 1],
      [thing(star, 3), 1, resource.video, 0, 3],
      [thing(gift, 3), 1, resource.diamond, 12, 3],
      [thing(tree, 2), 1, resource.diamond, 10, 3],
      [thing(kitchen, 2), 1, resource.diamond, 10, 3],
      [thing(hourglass, 1), 1, resource.diamond, 15, 2],
    ] as const
  ).map(([item, amount, moneyType, price, limitNum], index) => ({
    ...good(1090001 + index, section.daily, item, amount),
    ...daily,
    moneyType,
    price,
    limitNum,
  })),
  ...(
    [
      [packs.diamonds60, 60, 6],
      [packs.diamonds300, 330, 30],
      [packs.diamonds680, 780, 68],
    ] as const
  ).map(([, amount, price], index) => ({
    ...good(1090201 + index, section.diamonds, String(resource.diamond), amount),
    moneyType: resource.money,
    price,
    limitNum: -1,
  })),
];

/** Cards and passes for money. The game knows them by these ids. */
const prices: Readonly<Record<number, number>> = {
  170001: 1,
  170002: 12,
  170003: 30,
  170004: 198,
  170005: 28,
  170012: 68,
  170016: 98,
  170020: 18,
  170025: 12,
  170026: 30,
  170027: 38,
  170032: 12,
  170033: 30,
  170034: 38,
  170036: 12,
  170037: 30,
  170038: 38,
};

export const store = {
  shops,
  hotsells: Object.entries(prices).map(([id, price], index) => ({
    id,
    moneyType: resource.money,
    price,
    Weight: 50 - index,
    dailyprops: String(packs.vipDay),
  })),
  gifts: [
    {
      id: '130001',
      giftname: 'gift_starter',
      type: 1,
      moneyType: resource.money,
      price: 6,
      Oriprice: 30,
      discount: 2,
      limitNum: 1,
      // After a rise in level.
      Triggertype: [1],
      props: String(packs.starter),
    },
    {
      id: '130002',
      giftname: 'gift_energy',
      type: 1,
      moneyType: resource.money,
      price: 12,
      Oriprice: 24,
      discount: 5,
      limitNum: 3,
      // When energy ran out.
      Triggertype: [2],
      props: String(packs.energy),
    },
  ],
  unlimitedGifts: Array.from({ length: 12 }, (_, index) => ({
    id: String(180001 + index),
    order: index + 1,
    orderGift: Number(prize(1 + (index % 8))),
    // Two free ones, then one for a video.
    moneyType: index % 3 === 2 ? resource.video : resource.diamond,
    price: index % 3 === 2 ? 1 : 0,
    bonusLoop: index === 3 ? 1 : 0,
  })),
  banks: [
    { id: '190001', level: 1, buyScore: 60, limitScore: 120, rate: 10, price: 12, switch: 1 },
    { id: '190002', level: 2, buyScore: 150, limitScore: 400, rate: 10, price: 30, switch: 1 },
  ],
  growFunds: [5, 10, 15, 20, 25, 30].map((growLevel, index) => ({
    id: String(200001 + index),
    growLevel,
    growGift: prize(4 + index),
  })),
  lifelongFunds: [46, 50, 54, 58].map((lifelongLevel, index) => ({
    id: String(201001 + index),
    lifelongLevel,
    lifelongGift: prize(8 + index),
    rebateAmount: 10,
  })),
  payTags: [1, 2].map((userType) => ({
    id: String(1290000 + userType),
    userType,
    // Spots of videos from 1 up: energy, …, freeing and hurrying things on the board at 4 and 5.
    adLimitTimes: '12_0_0_10_10_1_0_0_0_0_0_0_6_3_3_3_3_6_3',
    refreshTime: 4,
    limitCount: 3,
    runTime: 3600,
  })),
  // A box row shows three for energy, two for diamonds and one thing.
  giftBoxss: videoBoxes.map(([type, weight], index) => ({
    id: String(1300001 + index),
    type,
    chestItem: videoBoxBundle(index),
    weight,
  })),
  selectedChests: [thing(wand, 1), thing(saw, 1), thing(hourglass, 1)].map((chestItem, index) => ({
    id: String(1310001 + index),
    chestId: '10249',
    chestItem,
  })),
} satisfies Tables;
