/** Numbers that table columns use for kinds of items, resources, tools and orders. */

export const itemKind = {
  merge: 0,
  producer: 1,
  /** Produces without being tapped. */
  selfProducer: 2,
  vanishing: 3,
  resource: 4,
  box: 6,
  prop: 7,
  leavesAnother: 8,
  choiceBox: 9,
  cardBox: 10,
  seasonCardBox: 11,
  tool: 12,
  machine: 13,
  collector: 14,
} as const;

/**
 * State of a new item: a producer begins with an empty or a full stock, or the item begins sealed.
 */
export const filling = { none: 0, full: 1, sealed: 4 } as const;

export const resource = {
  star: 0,
  power: 1,
  diamond: 2,
  coin: 3,
  money: 5,
  video: 6,
  rose: 15,
  jigsaw: 17,
  cupStar: 18,
  pet: 19,
  scratchCoin: 21,
  scratchPass: 22,
} as const;

export const prop = { wand: 101, saw: 102, hourglass: 103 } as const;

export const tool = { juicer: 1001 } as const;

export const machine = { oven: 2001, juicer: 2002 } as const;

export const orderKind = {
  main: 1,
  side: 2,
  simple: 3,
  smart: 4,
  card: 5,
  seasonCard: 6,
  rose: 7,
  cupLimit: 8,
  cup: 9,
  cupSmart: 10,
  chef: 11,
  chefSmart: 12,
  pet: 13,
  workshop: 14,
} as const;
