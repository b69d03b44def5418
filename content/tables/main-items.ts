import { type Chain, type ChainItem, itemOf } from './chain';
import {
  baseRow,
  chainRow,
  createData,
  goodsRows,
  notForSale,
  type Producer,
  producerRows,
  resourceRows,
  type Yields,
} from './item-rows';
import { filling, itemKind, prop, resource } from './kinds';
import * as chains from './main-chains';
import { snackWorth } from './pet';
import type { ItemRow, Tables } from './rows';

const { tree, kitchen, tools, needlework, boat, gift } = chains;
const { flower, fruit, dessert, meal, tea, wood, gadget, clothes, bags, sea, treasure } = chains;
const { music, birds, star, power, giftStar, diamond, coin } = chains;

export const goods = [
  ...[flower, fruit, dessert, meal, tea, wood, gadget],
  ...[clothes, bags, sea, treasure, music, birds],
] as const;

export const producers: readonly Producer[] = [
  {
    chain: tree,
    stages: [
      [
        4,
        [
          [flower, 70],
          [fruit, 30],
        ],
      ],
      [
        6,
        [
          [flower, 50],
          [fruit, 50],
        ],
      ],
      [
        7,
        [
          [flower, 45],
          [fruit, 37],
          [birds, 18],
        ],
      ],
    ],
  },
  {
    chain: kitchen,
    stages: [
      [
        4,
        [
          [dessert, 75],
          [meal, 25],
        ],
      ],
      [
        6,
        [
          [dessert, 60],
          [meal, 20],
          [tea, 20],
        ],
      ],
    ],
  },
  {
    chain: tools,
    stages: [
      [
        5,
        [
          [wood, 65],
          [gadget, 35],
        ],
      ],
      [
        6,
        [
          [wood, 50],
          [gadget, 28],
          [music, 22],
        ],
      ],
    ],
  },
  {
    chain: needlework,
    stages: [
      [
        4,
        [
          [clothes, 70],
          [bags, 30],
        ],
      ],
    ],
  },
  {
    chain: boat,
    stages: [
      [
        4,
        [
          [sea, 75],
          [treasure, 25],
        ],
      ],
    ],
  },
];

/**
 * Boxes from gift level 3 up: minutes until they open, how much is in them, and mostly what: goods
 * that orders ask for when the player gets the first such box.
 */
const boxes: Readonly<Record<number, readonly [minutes: number, items: number, goods: Chain]>> = {
  3: [5, 4, flower],
  4: [30, 6, dessert],
  5: [120, 9, clothes],
  6: [360, 14, wood],
};

function boxRows(): ItemRow[] {
  return gift.items.map((item): ItemRow => {
    const row = { ...baseRow(gift, item), ...notForSale, sellPrice: 0, saleRemind: 1 };
    const [minutes, outPut, inside] = boxes[item.level] ?? [];
    if (!minutes || !inside) return { ...row, isCreator: itemKind.merge };
    return {
      ...row,
      isCreator: itemKind.box,
      createData: createData(contentsOf(inside, item.level)),
      outPut,
      storeNum: 1,
      cdTime: minutes * 60,
      // A box that is born filled could never be opened.
      mergeState: filling.none,
    };
  });
}

/** Weights out of 100. The great boxes hold a piece of a producer about every tenth time. */
function contentsOf(goods: Chain, boxLevel: number): Yields {
  const parts: Yields = [
    [tree, 3],
    [kitchen, 3],
    [needlework, 2],
    [tools, 1],
    [boat, 1],
  ];
  return [
    [goods, 40, 1],
    [goods, 20, 2],
    [goods, 10, 3],
    [star, 8, 1],
    [star, 4, 2],
    [power, 5, 1],
    [power, 3, 2],
    ...(boxLevel < 5
      ? ([
          [coin, 7, 1],
          [diamond, 3, 1],
        ] as const)
      : parts),
  ];
}

/** Events pay many. Who has no use for one can sell it, after a question, and gets the cell back. */
const tool: ItemRow = { isCreator: itemKind.prop, sellPrice: 5, saleRemind: 1 };

/** The one item of these chains that only merges. */
const voucher = itemOf(chains.cardBox, 1);

/** Chains of one kind of item, each with what it does. */
const helpers: readonly (readonly [Chain, ItemRow])[] = [
  [chains.wand, { ...tool, useRestype: prop.wand }],
  [chains.saw, { ...tool, useRestype: prop.saw, useResnum: 2 }],
  [chains.hourglass, { ...tool, useRestype: prop.hourglass, useResnum: 3600 }],
  [
    chains.bag,
    holding(6, [
      [power, 30, 2],
      [star, 30, 2],
      [diamond, 20, 1],
      [coin, 20, 2],
    ]),
  ],
  // What is in a card box is drawn elsewhere, but a box without contents refuses the tap.
  [chains.cardBox, { ...holding(1, [[star, 1]]), isCreator: itemKind.cardBox }],
  [chains.chefCardBox, { ...holding(1, [[star, 1]]), isCreator: itemKind.cardBox }],
  [chains.seasonCardBox, { ...holding(1, [[star, 1]]), isCreator: itemKind.seasonCardBox }],
  [
    chains.choiceBox,
    {
      isCreator: itemKind.choiceBox,
      createData: createData([
        [tree, 1, 3],
        [kitchen, 1, 3],
        [needlework, 1, 3],
        [tools, 1, 3],
      ]),
    },
  ],
];

/** Filled once, tapped until it is empty, then gone. */
function holding(outPut: number, yields: Yields): ItemRow {
  return {
    isCreator: itemKind.vanishing,
    createData: createData(yields),
    outPut,
    storeNum: 1,
    mergeState: filling.full,
  };
}

/** Fireflies that each size takes, and gifts that it gives. The largest comes again and again. */
const bottleSizes = [
  [5, 2],
  [20, 3],
  [50, 4],
] as const;

const bottleGifts: Yields = [
  [star, 50, 2],
  [power, 40, 2],
  [diamond, 10, 1],
];

/** An empty bottle becomes its full one, and that leaves the next empty one behind. */
const bottleRows = bottleSizes.flatMap(([fireflies, gifts], index): ItemRow[] => {
  const { bottle, fullBottle } = chains;
  const row = (chain: Chain): ItemRow => ({
    ...baseRow(chain, chain.items[index] as ChainItem),
    ...notForSale,
  });
  return [
    {
      ...row(bottle),
      isCreator: itemKind.collector,
      useResnum: fireflies,
      vanishMatrix: itemOf(fullBottle, index + 1),
    },
    {
      ...row(fullBottle),
      ...holding(gifts, bottleGifts),
      isCreator: itemKind.leavesAnother,
      vanishMatrix: itemOf(bottle, Math.min(index + 2, bottleSizes.length)),
    },
  ];
});

const mergeItems: readonly ItemRow[] = [
  ...producers.flatMap(producerRows),
  ...goods.flatMap(goodsRows),
  ...boxRows(),
  ...bottleRows,
  ...resourceRows(star, resource.star, [1, 3, 8, 20, 50]),
  ...resourceRows(power, resource.power, [1, 3, 8, 20, 50]),
  ...resourceRows(giftStar, resource.star, [1, 3, 8, 20, 50]),
  ...resourceRows(diamond, resource.diamond, [1, 3, 7, 16, 36, 80]),
  ...resourceRows(coin, resource.coin, [2, 6, 15, 40, 100, 240]),
  // For sale, so that those left after a run needn't hold their cells until the next.
  ...resourceRows(chains.petal, resource.rose, [10, 22]).map((row) => ({ ...row, sellPrice: 1 })),
  ...resourceRows(chains.snack, resource.pet, snackWorth).map((row) => ({ ...row, sellPrice: 0 })),
  ...resourceRows(chains.scratchTicket, resource.scratchPass, [1]),
  ...resourceRows(chains.jigsawBox, resource.jigsaw, [1]),
  ...helpers.flatMap(([chain, row]) =>
    chain.items.map((item) => ({
      ...baseRow(chain, item),
      ...notForSale,
      ...(item.id === voucher ? { isCreator: itemKind.merge } : row),
    })),
  ),
];

export const mainItems = {
  mergeItems,
  mergelines: Object.values(chains).map((chain) => chainRow(chain, mergeItems)),
} satisfies Tables;
