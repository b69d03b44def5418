import { readLayout } from './board-layout';
import { chain, itemOf } from './chain';
import { chainRow, goodsRows, type Producer, producerRows, resourceRows } from './item-rows';
import { orderKind, resource } from './kinds';
import type { ItemRow, Tables } from './rows';

/** The beach of the summer cup: its own items, orders and stars. */
const parasol = chain(
  [1600001, 1610001],
  ['parasol', '沙滩', (level) => (level < 3 ? '合成到小岛，就能玩耍。' : '点一点，有水果和玩具。')],
  '遮阳伞 umbrella-on-ground · 海滩 beach-with-umbrella · 小岛 desert-island',
);
const tropic = chain(
  [1600002, 1610011],
  ['tropic', '热带水果', '海风里长大的，又甜又多汁。'],
  '香蕉 banana · 橘子 tangerine · 猕猴桃 kiwi-fruit · 梨 pear · 哈密瓜 melon · 椰子 coconut',
);
const toys = chain(
  [1600003, 1610021],
  ['toys', '玩具', '在沙滩上玩一下午也不够。'],
  '悠悠球 yo-yo · 飞盘 flying-disc · 足球 soccer-ball · 排球 volleyball · 风筝 kite',
);
const cupStar = chain(
  [1600004, 1610031],
  ['cupstar', '杯赛星', '点两下收下，布置海滩小屋。'],
  '杯赛星 glowing-star · 杯赛双星 dizzy · 杯赛奖牌 sports-medal',
);
export const cupChains = [parasol, tropic, toys, cupStar];

const producer: Producer = {
  chain: parasol,
  stages: [
    [
      3,
      [
        [tropic, 70],
        [toys, 30],
      ],
    ],
  ],
};

const summerItems: readonly ItemRow[] = [
  ...producerRows(producer),
  ...[tropic, toys].flatMap(goodsRows),
  ...resourceRows(cupStar, resource.cupStar, [1, 3, 8]),
];

const layout = `
  ?toys3    ?tropic4  ?toys2    ?tropic5  ?toys3    ?tropic3  ?parasol2
  ?tropic3  ?toys2    ?tropic3  ?toys1    ?tropic4  ?toys2    ?tropic4
  ?toys2    ?tropic2  ~tropic2  ~toys1    ~tropic1  ?tropic3  ?toys3
  ?tropic2  ~tropic1  .         .         .         ~tropic2  ?toys1
  ?toys1    ~toys1    .         parasol3  .         ~toys1    ?tropic2
  ?tropic3  ~tropic2  .         .         .         ~tropic1  ?cupstar1
  ?toys2    ?tropic1  ~tropic1  ~toys1    ~tropic2  ?toys2    ?tropic3
  ?parasol1 ?toys2    ?tropic3  ?toys2    ?tropic3  ?tropic4  ?toys3
  ?parasol2 ?tropic4  ?toys3    ?tropic4  ?toys2    ?cupstar2 ?tropic5
`;

const wishes = [
  [[tropic, 2]],
  [[tropic, 3]],
  [[toys, 2]],
  [
    [tropic, 3],
    [toys, 2],
  ],
  [[tropic, 4]],
  [
    [toys, 3],
    [tropic, 3],
  ],
  [[tropic, 5]],
  [
    [toys, 4],
    [tropic, 4],
  ],
] as const;

const orderOf = (id: number, taskType: number, wanted: (typeof wishes)[number]) => ({
  id: String(id),
  taskType,
  taskItems: wanted.map(([goods, level]) => itemOf(goods, level)),
  rewardMagicnum: wanted.reduce((sum, [, level]) => sum + 2 ** level, 0),
});

export const cupBoard = {
  summerItems,
  summerLines: cupChains.map((one) => chainRow(one, summerItems)),
  summerBoards: readLayout(layout, cupChains).map(({ grid, item, type }, index) => ({
    id: String(1620001 + index),
    grid: [...grid],
    item,
    type,
  })),
  summerTasks: wishes.map((wanted, index) => ({
    ...orderOf(1640001 + index, orderKind.cup, wanted),
    rewardItems: [index % 2 === 0 ? itemOf(parasol, 1) : itemOf(cupStar, 1)],
    unlockId: [index < 2 ? '0' : String(1640001 + index - 2)],
    taskgroup: 1,
  })),
  summerSmartTasks: wishes
    .slice(1, 5)
    .map((wanted, index) => orderOf(1650001 + index, orderKind.cupSmart, wanted)),
} satisfies Tables;
