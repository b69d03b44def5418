import { readLayout } from './board-layout';
import { type Chain, chain, itemOf } from './chain';
import {
  baseRow,
  chainRow,
  goodsRows,
  notForSale,
  type Producer,
  producerRows,
  resourceRows,
} from './item-rows';
import { itemKind, machine, orderKind, resource } from './kinds';
import type { ItemRow, Tables } from './rows';

/** The kitchen of the chef event: ingredients merge, and machines cook dishes of two of them. */
const market = chain(
  [1630001, 1620001],
  [
    'market',
    '集市',
    (level) => (level < 3 ? '合成到拖拉机，就有食材。' : '点一点，收下新鲜食材。'),
  ],
  '小推车 shopping-cart · 货车 delivery-truck · 拖拉机 tractor',
);
const greens = chain(
  [1630002, 1620011],
  ['greens', '蔬菜', '刚摘的，放进机器试试看。'],
  '胡萝卜 carrot · 番茄 tomato · 青椒 bell-pepper · 西兰花 broccoli · 茄子 eggplant',
);
const pantry = chain(
  [1630003, 1620021],
  ['pantry', '主食', '面包香香的，放进机器试试看。'],
  '面包 bread · 奶酪 cheese-wedge · 培根 bacon',
);
const dishes = chain(
  [1630004, 1620051],
  ['dishes', '菜肴', '小厨神的手艺，交给等着的客人。'],
  '披萨 pizza · 热狗 hot-dog · 蔬菜汁 cup-with-straw · 绿果汁 mate',
);
const leftovers = chain(
  [1630005, 1620076],
  ['leftovers', '剩料', '点两下收走，换一颗星。'],
  '焦叶子 fallen-leaf',
);
const chefStar = chain(
  [1630006, 1620077],
  ['chefstar', '厨星', '点两下收下星星。'],
  '厨星 sparkles',
);
const machines = chain(
  [1630007, 1620078],
  ['machines', '机器', '放进两样食材，等一等就有菜。'],
  '烤炉 fire · 榨汁机 tumbler-glass',
);
export const chefChains = [...[market, greens, pantry, dishes], ...[leftovers, chefStar, machines]];

const producer: Producer = {
  chain: market,
  stages: [
    [
      3,
      [
        [greens, 70],
        [pantry, 30],
      ],
    ],
  ],
};

/** Items that stand together but don't merge. */
const separate = (of: Chain, rowOf: (index: number) => ItemRow): ItemRow[] =>
  of.items.map((one, index) => ({
    ...baseRow(of, one),
    ...notForSale,
    ...rowOf(index),
    mergeTarget: '0',
  }));

const chefMergeItems: readonly ItemRow[] = [
  ...producerRows(producer),
  ...[greens, pantry].flatMap(goodsRows),
  ...separate(dishes, () => ({ isCreator: itemKind.merge, sellPrice: 0 })),
  ...resourceRows(leftovers, resource.star, [1]),
  ...resourceRows(chefStar, resource.star, [1]),
  ...separate(machines, (index) => ({
    isCreator: itemKind.machine,
    useRestype: index === 0 ? machine.oven : machine.juicer,
  })),
];

const recipes = [
  [machine.oven, itemOf(greens, 2), itemOf(pantry, 2), 30],
  [machine.oven, itemOf(pantry, 1), itemOf(pantry, 3), 60],
  [machine.juicer, itemOf(greens, 1), itemOf(greens, 2), 30],
  [machine.juicer, itemOf(greens, 3), itemOf(greens, 4), 60],
] as const;

const layout = `
  ?pantry3  ?greens4  ?greens3  ?greens5  ?pantry2  ?greens4  ?market2
  ?greens3  ?pantry2  ?greens3  ?pantry1  ?greens4  ?pantry2  ?greens4
  ?pantry2  ?greens2  ~greens2  ~pantry1  ~greens1  ?greens3  ?pantry3
  ?greens2  ~greens1  .         .         .         ~greens2  ?pantry1
  ?pantry1  ~pantry1  .         market3   .         ~pantry1  ?greens2
  ?greens3  ~greens2  .         .         .         ~greens1  ?greens3
  ?pantry2  ?greens1  ~greens1  ~pantry1  ~greens2  ?pantry2  ?greens3
  ?market1  ?pantry2  ?greens3  ?pantry2  ?greens3  ?greens4  ?pantry3
  ?market2  ?greens4  .         machines1 machines2 .         ?greens5
`;

const orderOf = (id: number, taskType: number, items: readonly string[]) => ({
  id: String(id),
  taskType,
  taskItems: [...items],
  rewardMagicnum: 10 * items.length,
});

export const chefBoard = {
  chefMergeItems,
  chefMergeLines: chefChains.map((one) => chainRow(one, chefMergeItems)),
  foodBoards: readLayout(layout, chefChains).map(({ grid, item, type }, index) => ({
    id: String(1660001 + index),
    grid: [...grid],
    item,
    type,
  })),
  menuRules: recipes.map(([cookTool, materialOne, materialTwo, cookTime], index) => ({
    id: String(1670001 + index),
    menuList: itemOf(dishes, index + 1),
    materialOne,
    materialTwo,
    cookTool,
    cookTime,
  })),
  chefTasks: [[1], [3], [1, 3], [2], [4], [2, 4]].map((wanted, index) => ({
    ...orderOf(
      1680001 + index,
      orderKind.chef,
      wanted.map((dish) => itemOf(dishes, dish)),
    ),
    rewardItems: [itemOf(market, 1)],
    unlockId: [index < 2 ? '0' : String(1680001 + index - 2)],
    taskgroup: 1,
  })),
  chefSmartTasks: [itemOf(greens, 3), itemOf(pantry, 2)].map((item, index) =>
    orderOf(1680101 + index, orderKind.chefSmart, [item]),
  ),
} satisfies Tables;
