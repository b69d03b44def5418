import { readLayout } from './board-layout';
import { type Chain, defineChain, itemIdOf, textByLevel } from './chain';
import { levelOnePiecesIn, sellPriceOf, starsPerTap, tip } from './economy';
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

// ---- items: ingredients merge, and the machines cook dishes of two of them ----

const market = defineChain(
  [1630001, 1620001],
  ['market', '菜车', textByLevel('合成到小货车，就有食材。', [3, '点一点，卸下蔬菜和面点。'])],
  '小推车 shopping-cart · 三轮车 auto-rickshaw · 小货车 pickup-truck · 大货车 articulated-lorry · 金牌货车 articulated-lorry@gold',
);
const farm = defineChain(
  [1630008, 1620006],
  ['farm', '农场', textByLevel('合成到拖拉机，就有食材。', [3, '点一点，收下鲜果和肉。'])],
  '草帽 womans-hat · 胶靴 womans-boot · 拖拉机 tractor · 金牌拖拉机 tractor@gold',
);
export const greens = defineChain(
  [1630002, 1620011],
  ['greens', '蔬菜', '刚从地里摘来，新鲜着呢。'],
  '胡萝卜 carrot · 番茄 tomato · 青椒 bell-pepper · 玉米 ear-of-corn · 西兰花 broccoli · 茄子 eggplant',
);
export const pantry = defineChain(
  [1630003, 1620021],
  ['pantry', '面点', '放进烤炉，满屋都香。'],
  '麦穗 sheaf-of-rice · 面饼 board:flatbread · 吐司 bread · 黄油 butter · 奶酪 cheese-wedge · 蜂蜜 honey-pot',
);
const berries = defineChain(
  [1630009, 1620031],
  ['berries', '鲜果', '水灵灵的，榨汁正好。'],
  '蓝莓 blueberries · 蜜橘 tangerine · 青苹果 green-apple · 奇异果 kiwi-fruit · 牛油果 avocado · 蜜瓜 melon',
);
const meat = defineChain(
  [1630010, 1620041],
  ['meat', '肉食', '配一样别的，放进烤炉。'],
  '培根 bacon · 鸡腿 poultry-leg · 大棒骨 meat-on-bone · 牛排 cut-of-meat · 龙虾 lobster',
);

type Ingredient = readonly [chain: Chain, level: number];
/** The ingredients of a secret recipe stay hidden until the player has cooked the dish once. */
type Recipe = readonly [dish: string, one: Ingredient, two: Ingredient, seconds: number, 'secret'?];

// biome-ignore format: a table
const ovenRecipes: readonly Recipe[] = [
  ['披萨 pizza',                 [greens, 2], [pantry, 2],  3],
  ['法棍 baguette-bread',        [pantry, 1], [pantry, 3],  20],
  ['热狗 hot-dog',               [meat, 1],   [pantry, 3],  20],
  ['烤串 oden',                  [meat, 2],   [greens, 3],  30],
  ['牛角包 croissant',           [pantry, 2], [pantry, 4],  45],
  ['苹果派 pie',                 [berries, 3], [pantry, 2], 30, 'secret'],
  ['爆米花 popcorn',             [greens, 4], [pantry, 4],  60],
  ['肉卷饼 burrito',             [meat, 3],   [pantry, 2],  45],
  ['玉米塔可 taco',              [meat, 4],   [greens, 4],  90],
  ['番茄意面 spaghetti',         [greens, 2], [pantry, 5],  120, 'secret'],
  ['黄金虾 fried-shrimp',        [meat, 5],   [pantry, 3],  180],
  ['奶酪锅 fondue',              [greens, 5], [pantry, 5],  240],
  ['茄盒 stuffed-flatbread',     [greens, 6], [meat, 3],    300],
  ['蜂蜜贝果 bagel',             [pantry, 6], [berries, 1], 300],
];
// biome-ignore format: a table
const juicerRecipes: readonly Recipe[] = [
  ['胡萝卜汁 juice:carrot',      [greens, 1],  [greens, 2],  10],
  ['蓝莓汁 juice:blueberries',   [berries, 1], [berries, 2], 15],
  ['玉米汁 juice:ear-of-corn',   [greens, 4],  [pantry, 1],  30],
  ['蜜橘汁 juice:tangerine',     [berries, 2], [berries, 3], 30],
  ['番茄特饮 juice:tomato',      [greens, 2],  [greens, 3],  30, 'secret'],
  ['奇异果汁 juice:kiwi-fruit',  [berries, 4], [berries, 3], 60],
  ['青蔬汁 juice:broccoli',      [greens, 5],  [berries, 3], 120],
  ['牛油果昔 juice:avocado',     [berries, 5], [berries, 2], 150],
  ['蜜瓜冰饮 juice:melon',       [berries, 6], [berries, 1], 240],
];

const dishesOf = (recipes: readonly Recipe[]) => recipes.map(([dish]) => dish).join(' · ');
export const baked = defineChain(
  [1630004, 1620051],
  ['baked', '烤炉菜', '刚出炉，交给等着的客人。'],
  dishesOf(ovenRecipes),
);
const juices = defineChain(
  [1630011, 1620081],
  ['juices', '鲜榨汁', '现榨的，交给等着的客人。'],
  dishesOf(juicerRecipes),
);
const leftovers = defineChain(
  [1630005, 1620076],
  ['leftovers', '剩料', '这两样不搭。点两下换一颗星。'],
  '黑暗料理 takeout-box',
);
const chefStar = defineChain(
  [1630006, 1620077],
  ['chefstar', '厨星', '点两下收下星星。'],
  '厨星 sparkles',
);
const machines = defineChain(
  [1630007, 1620078],
  ['machines', '机器', '拖进两样食材，等一等就好。'],
  '烤炉 machine:oven · 榨汁机 machine:juicer',
);

const goods = [greens, pantry, berries, meat];
const collected = [baked, juices, ...goods, market, farm];
export const chefChains = [...collected, leftovers, chefStar, machines];

// biome-ignore format: a table
const producers: readonly Producer[] = [
  { chain: market, stages: [[3, [[greens, 50], [pantry, 50]]]] },
  { chain: farm,   stages: [[3, [[berries, 60], [meat, 40]]]] },
];

// ---- the menu ----

const menu = (
  [
    [baked, machine.oven, ovenRecipes],
    [juices, machine.juicer, juicerRecipes],
  ] as const
).flatMap(([of, cookTool, recipes]) =>
  recipes.map(([, one, two, cookTime, secret], index) => ({
    menuList: itemIdOf(of, index + 1),
    materialOne: itemIdOf(...one),
    materialTwo: itemIdOf(...two),
    cookTool,
    cookTime,
    cookLockornot: secret ? 0 : 1,
    taps: levelOnePiecesIn(one[1]) + levelOnePiecesIn(two[1]),
  })),
);

const tapsOf = (dishId: string): number =>
  menu.find(({ menuList }) => menuList === dishId)?.taps ?? 0;

/** Rows for items that belong to one chain but don't merge. */
const unmergeableRows = (of: Chain, rowOf: (id: string, index: number) => ItemRow): ItemRow[] =>
  of.items.map((one, index) => ({
    ...baseRow(of, one),
    ...notForSale,
    ...rowOf(one.id, index),
    mergeTarget: '0',
  }));

const dishRow = (id: string): ItemRow => ({
  isCreator: itemKind.merge,
  sellPrice: sellPriceOf(tapsOf(id)),
  saleRemind: 1,
});

const chefMergeItems: readonly ItemRow[] = [
  // Producers can't be sold, because a player without them couldn't continue until the next run of
  // the event.
  ...producers.flatMap(producerRows).map((row) => ({ ...row, sellPrice: -1, bubbleProb: -100 })),
  ...goods.flatMap(goodsRows),
  ...[baked, juices].flatMap((of) => unmergeableRows(of, dishRow)),
  ...resourceRows(leftovers, resource.star, [1]),
  ...resourceRows(chefStar, resource.star, [1]),
  ...unmergeableRows(machines, (_, index) => ({
    isCreator: itemKind.machine,
    useRestype: index === 0 ? machine.oven : machine.juicer,
  })),
];

// The machines are within reach of the thumb. The ingredients of the first dish are free from the
// start, for the guide.
const layout = `
  ?market3  ?meat3    ?berries4 ?farm3    ?greens4  ?pantry4  ?market2
  ?berries3 ?pantry3  ?meat2    ?berries2 ?meat1    ?greens3  ?berries3
  ?market1  ?berries1 ~greens3  ~pantry2  ~greens2  ?berries2 ?meat2
  ?greens3  ~greens1  .         .         .         ~pantry1  ?market1
  ~pantry3  .         .         market3   .         .         ~greens2
  ~greens1  .         greens2   .         pantry2   .         ~pantry1
  ~pantry2  .         .         .         .         .         ~greens3
  machines1 machines1 .         .         .         machines2 machines2
  machines1 machines1 .         .         .         machines2 machines2
`;

// ---- orders: "o3" is the oven's third dish, "j1" the juicer's first ----

/**
 * The first orders. They go through the whole menu, with three orders open at a time. Some also
 * give a producer, or a lower item that merges into one.
 */
const course: readonly (readonly [id: number, dishes: string, gift?: Ingredient])[] = [
  [1680001, 'o1'],
  [1680002, 'j1', [market, 1]],
  [1680003, 'o2'],
  [1680004, 'o1 j1', [farm, 3]],
  [1680005, 'j3'],
  [1680006, 'o5', [market, 1]],
  [1680007, 'j2'],
  [1680008, 'o3'],
  [1680009, 'o4 j2'],
  [1680010, 'j4', [farm, 2]],
  [1680011, 'o6'],
  [1680012, 'o7 j1'],
  [1680013, 'o8 j4', [market, 2]],
  [1680014, 'j5'],
  [1680015, 'j6 o3'],
  [1680016, 'o9', [farm, 2]],
  [1680017, 'o10'],
  [1680018, 'j7 o2'],
  [1680019, 'o11 j2', [market, 3]],
  [1680020, 'j8 o4'],
  [1680021, 'o12'],
  [1680022, 'o13 j3'],
  [1680023, 'j9'],
  [1680024, 'o14 j6'],
];
const AT_ONCE = 3;

/**
 * After the first orders, each of the three places at the counter repeats a series of its own:
 * quick orders, medium ones, or feasts. Each line has the order's id and its dishes.
 */
const rounds = [
  [
    '1680201 o1 j2',
    '1680202 o3 j4',
    '1680203 o2 j1',
    '1680204 o4 j3',
    '1680205 o6 j5',
    '1680206 o8 j2',
    '1680207 o5 j4',
  ],
  [
    '1680221 o7 j6',
    '1680222 o9 j4',
    '1680223 o10 o3',
    '1680224 j7 o8',
    '1680225 o11 j1',
    '1680226 j8 o5',
    '1680227 o9 o4',
  ],
  [
    '1680241 o12 j6',
    '1680242 o13 j8',
    '1680243 j9 o9',
    '1680244 o14 o11',
    '1680245 o12 o8 j4',
    '1680246 o13 j7 o6',
  ],
];

export function dishOrderColumns(dishes: string) {
  const taskItems = dishes
    .split(' ')
    .map((dish) => itemIdOf(dish.startsWith('o') ? baked : juices, Number(dish.slice(1))));
  return {
    taskItems,
    // Each dish earns its own tip, to make up for the cooking time.
    rewardMagicnum: taskItems.reduce((sum, dish) => sum + tapsOf(dish) * starsPerTap + tip, 0),
  };
}

const dishOrder = (id: number | string, dishes: string, after: number | string = 0) => ({
  id: String(id),
  taskType: orderKind.chef,
  ...dishOrderColumns(dishes),
  unlockId: [String(after)],
});

const courseOrders = course.map(([id, dishes, gift], index) => ({
  // At the start, only the first order is open, because the guide uses it. Every other order opens
  // after an earlier one.
  ...dishOrder(id, dishes, index > 0 ? course[Math.max(index - AT_ONCE, 0)]?.[0] : 0),
  rewardItems: gift ? [itemIdOf(...gift)] : [],
}));

const roundOrders = rounds.flatMap((orders, place) => {
  let before = String(course[course.length - AT_ONCE + place]?.[0]);
  return orders.map((order) => {
    const [id = '', ...dishes] = order.split(' ');
    const row = { ...dishOrder(id, dishes.join(' '), before), taskgroup: place + 1 };
    before = id;
    return row;
  });
});

const smartOrders = goods
  .flatMap((of) => [3, 4, 5].map((level) => [of, level] as const))
  .map(([of, level], index) => ({
    id: String(1680101 + index),
    taskType: orderKind.chefSmart,
    taskItems: [itemIdOf(of, level)],
    rewardMagicnum: levelOnePiecesIn(level) * starsPerTap + 1,
    unlockCount: 4 * (level - 3) + 1,
  }));

export const chefBoard = {
  chefMergeItems,
  chefMergeLines: chefChains.map((one) => ({
    ...chainRow(one, chefMergeItems),
    collectionShow: Number(collected.includes(one)),
  })),
  foodBoards: readLayout(layout, chefChains).map(({ grid, item, type }, index) => ({
    id: String(1660001 + index),
    grid: [...grid],
    item,
    type,
  })),
  menuRules: menu.map(({ taps: _, ...recipe }, index) => ({
    id: String(1670001 + index),
    ...recipe,
  })),
  chefTasks: [...courseOrders, ...roundOrders],
  chefSmartTasks: smartOrders,
} satisfies Tables;
