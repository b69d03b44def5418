import { prize } from './bundles';
import { itemOf } from './chain';
import { orderKind } from './kinds';
import { cardBox, clothes, dessert, flower, meal, wood } from './main-chains';
import { starsFor, type Wanted } from './order-cost';
import { rooms } from './rooms';
import type { Tables } from './rows';

const season = '1410001';

/** Six cards a group, from plain to golden. Within a group they are saved by rising id. */
const starsOfCards = [1, 1, 2, 3, 4, 5];

export const mainGroups = [
  { id: 1330001, name: '巷子邻居', cards: ['糯糯', '柿子', '白果', '栗叔', '蜜柑', '荷荷'] },
  { id: 1330002, name: '四季花开', cards: ['樱花', '郁金香', '玫瑰', '向日葵', '莲花', '花束'] },
  { id: 1330003, name: '下午茶', cards: ['曲奇', '松饼', '布丁', '热茶', '奶茶', '生日蛋糕'] },
];

export const seasonGroups = [
  { id: 1340001, name: '月圆时节', cards: ['新月', '上弦月', '圆月', '月饼', '玉兔', '桂花'] },
  { id: 1340002, name: '河灯', cards: ['纸船', '红灯笼', '萤火虫', '烟花', '小桥', '星河'] },
];

type Group = (typeof mainGroups)[number];

const cardRows = (groups: readonly Group[], boxId: string) =>
  groups.flatMap((group, place) =>
    group.cards.map((_, index) => {
      const level = starsOfCards[index] ?? 1;
      return {
        id: cardId(group, index),
        name: `card_${cardId(group, index)}`,
        level,
        groupId: String(group.id),
        salePrice: level,
        boxId,
        showId: `${place + 1}-${index + 1}`,
        powerReward: level * 5,
        bgColour: 1 + (place % 6),
      };
    }),
  );

export const cardId = ({ id }: Group, index: number): string => `${id}${index + 10}`;

const groupRows = (groups: readonly Group[], groupType: number, matchId: string) =>
  groups.map(({ id, cards }, index) => ({
    id: String(id),
    name: `cards_${id}`,
    groupType,
    matchId,
    cardCount: cards.length,
    rewardProp: prize(8 + index),
  }));

const mainBox = '1350001';
const seasonBox = '1350002';

/** Orders that pay a box with a card. */
const wanted: readonly (readonly Wanted[])[] = [
  [
    [flower, 5],
    [dessert, 5],
  ],
  [
    [clothes, 5],
    [meal, 4],
  ],
  [
    [wood, 5],
    [flower, 5],
  ],
  [[dessert, 6]],
];

const cardOrders = (firstId: number, taskType: number, more: object) =>
  wanted.map((goods, index) => ({
    id: String(firstId + index),
    taskType,
    taskItems: goods.map(([chain, level]) => itemOf(chain, level)),
    rewardMagicnum: starsFor(goods),
    rewardItems: [itemOf(cardBox, 1)],
    Levelunlockid: 18,
    ...more,
  }));

export const cards = {
  maincards: cardRows(mainGroups, mainBox),
  seasoncards: cardRows(seasonGroups, seasonBox).map((card) => ({ ...card, imageName: card.id })),
  mainCardGroups: groupRows(mainGroups, 1, '1320001').map((group, index) => ({
    ...group,
    unlockId: String(rooms[index]?.id),
    groupLevel: index + 1,
    boxId: mainBox,
  })),
  seasonCardGroups: groupRows(seasonGroups, 2, season),
  cardBoxs: [
    { id: mainBox, boxType: 1, itemId: itemOf(cardBox, 1), dropProb: [60, 25, 10, 4, 1] },
    { id: seasonBox, boxType: 2, dropProb: [60, 25, 10, 4, 1], seasonId: season },
  ],
  mainCardBoxTasks: cardOrders(46001, orderKind.card, { taskgroup: 1 }),
  limitCardBoxTasks: cardOrders(46101, orderKind.seasonCard, { time: 14400, keepConsume: 10 }),
} satisfies Tables;
