import { CupAchieveTaskType as Counter, CupId, CupKind } from '../../src/events/cup/cup-define';
import { readLayout } from './board-layout';
import { prizeId } from './bundles';
import { type Chain, itemIdOf } from './chain';
import { type CupChains, summerChains, winterChains } from './cup-chains';
import { levelOnePiecesIn, starsPerTap, tip } from './economy';
import { baseRow, chainRow, goodsRows, notForSale, producerRows, resourceRows } from './item-rows';
import { itemKind, orderKind, resource, tool } from './kinds';
import type { ItemRow, Tables } from './rows';

export interface Cup {
  readonly id: string;
  readonly kind: number;
  readonly chains: CupChains;
  readonly chapter: string;
  /** Id of the board theme that players get together with the cup's trophy. */
  readonly theme: string;
}

export const cups: readonly Cup[] = [
  {
    ...{ id: CupId.SUMMER, kind: CupKind.Limited, chains: summerChains },
    ...{ chapter: '1550001', theme: '1560003' },
  },
  {
    ...{ id: CupId.WINTER, kind: CupKind.Level, chains: winterChains },
    ...{ chapter: '1550002', theme: '1560004' },
  },
];

export const cupChains: readonly Chain[] = cups.flatMap(({ chains }) => Object.values(chains));

/** Player level that opens a cup. It is the same as for the cup tab. */
const LEVEL = 12;

function itemRows({
  source,
  stall,
  common,
  rare,
  treat,
  token,
  star,
  juicer,
}: CupChains): ItemRow[] {
  const producers = [
    // biome-ignore format: one stage a line
    { chain: source, stages: [[3, [[common, 60], [rare, 40]]]] },
    { chain: stall, stages: [[3, [[treat, 100]]]] },
  ] as const;
  return [
    // Producers can't be sold, because a cup has no store that sells new ones.
    ...producers.flatMap(producerRows).map((row) => ({ ...row, ...notForSale })),
    ...[common, rare, treat].flatMap(goodsRows),
    // Tokens come only from orders, never in bubbles. When the player has won the cup, the
    // remaining tokens can be sold.
    ...goodsRows(token).map((row) => ({ ...row, bubbleProb: -100, saleRemind: 1 })),
    ...resourceRows(star, resource.cupStar, [1, 3, 8]),
    ...(juicer ? juicerRows(juicer) : []),
  ];
}

const juicerRows = (juicer: Chain): ItemRow[] =>
  juicer.items.map((item) => ({
    ...baseRow(juicer, item),
    ...notForSale,
    isCreator: itemKind.tool,
    useRestype: tool.juicer,
  }));

/**
 * Levels of fruit that the juicer accepts. It turns a fruit into two treats that are together worth
 * as many taps. Higher fruits are too valuable to be juiced by mistake.
 */
const JUICED_LEVELS = [2, 3, 4];

const layout = `
  ?rare3    ?common4  ?rare2    ?treat3   ?rare3    ?common3  ?source2
  ?common3  ?treat2   ?common3  ?rare1    ?common4  ?rare2    ?treat2
  ?rare2    ?common2  ~common2  ~rare1    ~common1  ?common3  ?rare3
  ?common2  ~common1  .         .         .         ~common2  ?rare1
  ?rare1    ~rare1    .         source3   .         ~rare1    ?common2
  ?treat1   ~common2  .         .         .         ~common1  ?star1
  ?rare2    ?common1  ~common1  ~rare1    ~common2  ?rare2    ?common3
  ?source1  ?rare2    ?common3  ?treat1   ?common3  ?treat2   ?rare3
  ?treat3   ?common4  ?rare3    ?common2  ?rare2    ?star2    ?common4
`;

/** What each order wants. The keys are the last digits of the order ids. */
type Orders = Readonly<Record<number, string>>;

/**
 * Written as "wanted items > given items". These orders appear only once. They give, among other
 * things, the items that merge into the second producer.
 */
const firstOrders: Orders = {
  1: 'common2 > token1 source1',
  2: 'rare2 > token1 stall2',
  3: 'common3 rare2 > token1 stall2',
  4: 'common4 > token1 star1 juicer1',
};

/**
 * Orders that repeat. One round gives the 32 token pieces that the final order needs, and takes
 * about 450 taps.
 */
// biome-ignore format: a table
const round: Orders = {
  5: 'rare3 treat3', 6: 'common4 rare3', 7: 'treat4 common3', 8: 'rare4 common4',
  9: 'common5', 10: 'treat5', 11: 'rare4 treat4', 12: 'common5 rare4',
  13: 'rare5 treat4', 14: 'common5 treat5', 15: 'common6', 16: 'treat5 rare4',
  17: 'rare5 common5', 18: 'treat6', 19: 'common5 rare4 treat4', 20: 'common6 rare5',
};

// biome-ignore format: a table
const smartOrders: Orders = {
  1: 'common3', 2: 'rare3', 3: 'treat3', 4: 'common4', 5: 'rare4', 6: 'treat4', 7: 'common3 rare3',
};

const greatOrder = 'token6 common6 treat6';

/**
 * Reads words such as "rare3" as items of one cup. It skips words for chains that this cup doesn't
 * have.
 */
function parseItems(words: string, chains: CupChains) {
  return [...words.matchAll(/([a-z]+)(\d)/g)].flatMap(([, role, level]) => {
    const chain = chains[role as keyof CupChains];
    return chain
      ? { id: itemIdOf(chain, Number(level)), taps: levelOnePiecesIn(Number(level)) }
      : [];
  });
}

const orderRows = (
  orders: Orders,
  idBase: number,
  taskType: number,
  chains: CupChains,
  { gives = '', ...columns }: { gives?: string; taskgroup?: number } = {},
) =>
  Object.entries(orders).map(([digits, text]) => {
    const [wanted = [], given = []] = `${text}${gives}`
      .split('>')
      .map((words) => parseItems(words, chains));
    return {
      id: String(idBase + Number(digits)),
      taskType,
      taskItems: wanted.map((item) => item.id),
      rewardItems: given.map((item) => item.id),
      rewardMagicnum: wanted.reduce((sum, { taps }) => sum + taps * starsPerTap, tip),
      ...columns,
    };
  });

function boardCellRows(chains: CupChains, firstId: number) {
  const byRole = Object.entries(chains).map(([group, one]) => ({ ...one, group }));
  return readLayout(layout, byRole).map(({ grid, item, type }, index) => ({
    ...{ id: String(firstId + index), item, type },
    grid: [...grid],
  }));
}

/** Id, what is counted, the target, and the prize as a step of the ladder in `bundles.ts`. */
const achievements = [
  [1590001, Counter.COMPLETE_TASK, 5, 1],
  [1590002, Counter.CONSUME_POWER, 200, 3],
  [1590003, Counter.COMPLETE_TASK, 20, 4],
  [1590004, Counter.CONSUME_POWER, 600, 5],
  [1590005, Counter.COMPLETE_TASK, 50, 6],
] as const;

const summerItems = cups.flatMap(({ chains }) => itemRows(chains));

/** The ids are saved in players' records. The ids of each further cup are 100 higher. */
export const cupBoard = {
  levelChallengePasss: cups.map(({ id, kind, chains, chapter }) => ({
    ...{ id, chapter, condition: kind, level: LEVEL },
    ...{ name: `cup_${id}`, instruction: `cup_about_${id}`, resetChain: [chains.token.id] },
  })),
  summerItems,
  summerLines: cupChains.map((one) => chainRow(one, summerItems)),
  summerBoards: cups.flatMap(({ chains }, cup) => boardCellRows(chains, 1620001 + cup * 100)),
  summerTasks: cups.flatMap(({ chains }, cup) => {
    const idBase = 1640000 + cup * 100;
    return [
      ...orderRows(firstOrders, idBase, orderKind.cup, chains, { taskgroup: 0 }),
      ...orderRows(round, idBase, orderKind.cup, chains, { taskgroup: 1, gives: ' > token2' }),
    ];
  }),
  summerSmartTasks: cups.flatMap(({ chains }, cup) =>
    orderRows(smartOrders, 1650000 + cup * 100, orderKind.cupSmart, chains),
  ),
  challengeFinalTasks: cups.map(({ id, chains, theme }, cup) => ({
    ...{ id: String(1520001 + cup), taskType: orderKind.cupLimit, taskCup: id, taskTheme: theme },
    taskItems: parseItems(greatOrder, chains).map((item) => item.id),
  })),
  toolItemRules: JUICED_LEVELS.map((level, index) => ({
    id: String(1660001 + index),
    toolType: tool.juicer,
    dealItem: itemIdOf(summerChains.common, level),
    targetItems: Array<string>(2).fill(itemIdOf(summerChains.treat, level - 1)),
  })),
  achieveTasks: achievements.map(([id, taskType, taskTarget, step]) => ({
    ...{ id: String(id), taskType, taskTarget },
    ...{ taskName: `cup_achieve_${taskType}`, taskBonus: Number(prizeId(step)) },
  })),
} satisfies Tables;
