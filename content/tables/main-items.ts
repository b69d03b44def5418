import { type Chain, type ChainItem, itemIdOf } from './chain';
import { choiceBoxContents } from './choice-boxes';
import {
  baseRow,
  chainRow,
  encodeYields,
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
 * Gift boxes from level 3 up. Orders want the `goods` inside when the player gets the first such
 * box. `higher` is added to the level of the contents. Each box contains twice as many items as the
 * box before, or the same number one level higher. Players can pay by the minute to open a box
 * sooner, and must never pay more than the box is worth.
 */
const boxes: Readonly<
  Record<number, readonly [minutes: number, items: number, goods: Chain, higher: number]>
> = {
  3: [5, 3, flower, 1],
  4: [15, 6, dessert, 1],
  5: [30, 6, clothes, 2],
  6: [60, 6, wood, 3],
};

function boxRows(): ItemRow[] {
  return gift.items.map((item): ItemRow => {
    const row = { ...baseRow(gift, item), ...notForSale, sellPrice: 0, saleRemind: 1 };
    const [minutes, outPut, inside] = boxes[item.level] ?? [];
    if (!minutes || !inside) return { ...row, isCreator: itemKind.merge };
    return {
      ...row,
      isCreator: itemKind.box,
      createData: encodeYields(boxContents(inside, item.level)),
      outPut,
      storeNum: 1,
      cdTime: minutes * 60,
      // Boxes are filled only when their opening time ends. A box that was full from the start
      // could never be opened.
      mergeState: filling.none,
    };
  });
}

/**
 * Returns the contents of a box, with weights out of 100. From the second box on, the best goods
 * are sealed: players free them with an equal item or for a few diamonds. In large boxes, about
 * every tenth item is one that merges into a producer.
 */
function boxContents(goods: Chain, boxLevel: number): Yields {
  const higher = boxes[boxLevel]?.[3] ?? 0;
  const parts: Yields = [
    [tree, 3, higher],
    [kitchen, 3, higher],
    [needlework, 2, higher],
    [tools, 1, higher],
    [boat, 1, higher],
  ];
  return [
    [goods, 40, 1 + higher],
    [goods, boxLevel === 3 ? 30 : 20, 2 + higher],
    ...(boxLevel === 3
      ? []
      : ([
          [goods, 4, 3 + higher],
          [goods, 6, 4 + higher, filling.sealed],
        ] as const)),
    [star, 8, 1 + higher],
    [star, 4, 2 + higher],
    [power, 5, 1 + higher],
    [power, 3, 2 + higher],
    ...(boxLevel < 5
      ? ([
          [coin, 7, 1],
          [diamond, 3, 1],
        ] as const)
      : parts),
  ];
}

/**
 * Live events give many of these tools. Players can sell tools that they don't need, to free the
 * cell. The game asks before it sells one.
 */
const tool: ItemRow = { isCreator: itemKind.prop, sellPrice: 5, saleRemind: 1 };

/**
 * First item of the `cardBox` chain. Two of them merge into a card box, but a voucher itself can't
 * be opened.
 */
const voucher = itemIdOf(chains.cardBox, 1);

/**
 * Chains in which all items work alike (except for `voucher`), and the columns that say what these
 * items do.
 */
const helpers: readonly (readonly [Chain, ItemRow])[] = [
  // Players get each item of this chain only once, so they must not be able to sell it.
  [chains.album, { ...notForSale, isCreator: itemKind.merge }],
  [chains.wand, { ...tool, useRestype: prop.wand }],
  [chains.saw, { ...tool, useRestype: prop.saw, useResnum: 2 }],
  [chains.hourglass, { ...tool, useRestype: prop.hourglass, useResnum: 3600 }],
  [
    chains.bag,
    filledOnce(6, [
      [power, 30, 2],
      [star, 30, 2],
      [diamond, 20, 1],
      [coin, 20, 2],
    ]),
  ],
  // The star is only a placeholder, because a box without contents doesn't react to taps. The cards
  // in the box are drawn at random by other code.
  [chains.cardBox, { ...filledOnce(1, [[star, 1]]), isCreator: itemKind.cardBox }],
  [chains.chefCardBox, { ...filledOnce(1, [[star, 1]]), isCreator: itemKind.cardBox }],
  [chains.seasonCardBox, { ...filledOnce(1, [[star, 1]]), isCreator: itemKind.seasonCardBox }],
];

const choiceBoxRows = chains.choiceBox.items.map(
  (item): ItemRow => ({
    ...baseRow(chains.choiceBox, item),
    ...notForSale,
    isCreator: itemKind.choiceBox,
    createData: encodeYields(choiceBoxContents(item.level).map(([of, level]) => [of, 1, level])),
  }),
);

/**
 * The mailbox and its larger version give small everyday things. The larger one gives twice as
 * many.
 */
const mailboxRows = chains.mailbox.items.map(
  (item): ItemRow => ({
    ...baseRow(chains.mailbox, item),
    ...notForSale,
    ...(item.level === 1
      ? { isCreator: itemKind.merge }
      : {
          isCreator: itemKind.selfProducer,
          createData: encodeYields([
            [coin, 50],
            [star, 30, 2],
            [power, 20],
          ]),
          outPut: 2 ** (item.level - 2),
          storeNum: 3,
          cdTime: 600,
          cdupTime: 120,
          mergeState: filling.full,
          // Lets players remove a mailbox that they don't need.
          sellPrice: 0,
          saleRemind: 1,
        }),
  }),
);

/** Columns for an item that is filled once, is tapped until it is empty, and then disappears. */
function filledOnce(outPut: number, yields: Yields): ItemRow {
  return {
    isCreator: itemKind.vanishing,
    createData: encodeYields(yields),
    outPut,
    storeNum: 1,
    mergeState: filling.full,
  };
}

/**
 * For each size of bottle: the fireflies that fill it, the number of gifts inside, and the level of
 * the stars among them. After the largest bottle, the player gets another one of the same size.
 */
const bottleSizes = [
  [5, 2, 2],
  [20, 3, 2],
  [50, 4, 3],
] as const;

const bottleGifts = (starLevel: number): Yields => [
  [star, 50, starLevel],
  [power, 40, 2],
  [diamond, 10, 1],
];

/**
 * An empty bottle turns into a full one. When its gifts are taken, the full bottle leaves the next
 * empty one behind.
 */
const bottleRows = bottleSizes.flatMap(([fireflies, gifts, starLevel], index): ItemRow[] => {
  const { bottle, fullBottle } = chains;
  const row = (chain: Chain): ItemRow => ({
    ...baseRow(chain, chain.items[index] as ChainItem),
    ...notForSale,
    // Bottles don't merge, because there is only one at a time, and it is replaced by a larger one.
    mergeTarget: '0',
  });
  return [
    {
      ...row(bottle),
      isCreator: itemKind.collector,
      useResnum: fireflies,
      vanishMatrix: itemIdOf(fullBottle, index + 1),
    },
    {
      ...row(fullBottle),
      ...filledOnce(gifts, bottleGifts(starLevel)),
      isCreator: itemKind.leavesAnother,
      vanishMatrix: itemIdOf(bottle, Math.min(index + 2, bottleSizes.length)),
    },
  ];
});

const mergeItems: readonly ItemRow[] = [
  ...producers.flatMap(producerRows),
  ...goods.flatMap(goodsRows),
  ...boxRows(),
  ...choiceBoxRows,
  ...mailboxRows,
  ...bottleRows,
  ...resourceRows(star, resource.star, [1, 3, 8, 20, 50]),
  ...resourceRows(power, resource.power, [1, 3, 8, 20, 50]),
  ...resourceRows(giftStar, resource.star, [1, 3, 8, 20, 50]),
  ...resourceRows(diamond, resource.diamond, [1, 3, 7, 16, 36, 80]),
  ...resourceRows(coin, resource.coin, [2, 6, 15, 40, 100, 240]),
  // Petals and snacks can be sold, unlike other resources. Otherwise, leftovers would occupy cells
  // until their live event returns.
  ...resourceRows(chains.petal, resource.rose, [10, 22]).map((row) => ({
    ...row,
    sellPrice: row.lv,
  })),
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

/** During live events, producers also give the first item of these chains. */
const companions: readonly Chain[] = [
  chains.snack,
  chains.jigsawBox,
  chains.scratchTicket,
  chains.bottle,
];
const makers = mergeItems.filter(({ isCreator }) => isCreator === itemKind.producer);

export const mainItems = {
  mergeItems,
  mergelines: Object.values(chains).map((chain) =>
    chainRow(chain, mergeItems, companions.includes(chain) ? makers : []),
  ),
} satisfies Tables;
