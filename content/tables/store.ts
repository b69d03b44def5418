import { packs, prize } from './bundles';
import { itemOf } from './chain';
import { resource } from './kinds';
import { hourglass, saw, wand } from './main-chains';
import type { Tables } from './rows';

export const store = {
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
  selectedChests: [itemOf(wand, 1), itemOf(saw, 1), itemOf(hourglass, 1)].map(
    (chestItem, index) => ({
      id: String(1310001 + index),
      chestId: '10249',
      chestItem,
    }),
  ),
} satisfies Tables;
