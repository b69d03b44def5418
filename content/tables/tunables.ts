import type { Tables } from './rows';

/**
 * Numbers that the game reads by id. Times are seconds and chances percent, unless said otherwise.
 * Features that can run on one day open at different levels: `tests/content/openings.test.ts`.
 */
const numbers = {
  player: {
    30016: 5, // level at which the first guidance ends and bubbles begin
    30031: 10, // level from which events open
    30071: 10, // diamonds at the start
    30074: 5, // energy for sharing a finished room
    30075: 4, // away for so long counts as shared, at first
    30076: 3, // and later
  },
  board: {
    30002: 25, // dearest item in diamonds that a video frees instead
    30003: 1800, // taken off a rest by a video
    30012: 3, // minutes of rest for a diamond
    30024: 8, // level above which side offers show
    30025: 5, // level of the great merge, which is switched off
    30028: 20, // its chance
    30038: 3, // of a bubble with just what an order wants
    30039: 3, // free bubbles
    // Chance of a bubble: no such item there, wanted next, per level, per order, there already.
    30087: 3,
    30088: 8,
    30089: 0,
    30090: 1,
    30091: -30,
    30187: 5, // level above which producers may be sold
    30202: 9, // level of the double bet
  },
  orders: {
    30073: 3, // videos a day that change a pass order
    30093: 180, // between two smart orders
    30101: 4, // deliveries between two card orders
    30102: 2, // card orders at once
    30104: 60, // until a video changes another card order
    30255: 9, // stars for a workshop point
    30256: 9,
  },
  store: {
    30065: 12, // level of the little shop
    30069: 120, // between its openings
    30070: 3, // openings by itself in one run
    30077: 9, // offers of the card that skips videos: level, seconds between, times a day
    30078: 300,
    30079: 3,
    30085: 14_400, // openings of a full piggy bank: seconds between, times a day
    30086: 2,
    30094: 3, // offers of a subscription a day
    30130: 30, // lifelong fund: the level of its first milestone, and yuan paid before
    30131: 100,
    30190: 3, // offers of gift packs a day
    30192: 600, // gift boxes for videos: a payer's wait, level, between two openings, low energy
    30193: 5,
    30194: 300,
    30195: 5,
  },
  passes: {
    30046: 10, // level of the pass
    30128: 10, // pass level that reminds of the paid track
    30140: 12, // level of the cups
    30888: 13, // level of the daily tasks
  },
  cards: {
    30099: 18, // level
    30109: 5, // given a day
    30149: 10, // taken a day
    30203: 10, // luck for each wish merge
    // Of 1000 merges, so many give a card of one to four moons; the rest, one of five.
    30204: 400,
    30205: 300,
    30206: 180,
    30207: 90,
  },
  chef: { 30146: 16, 30147: 15 }, // level to play, level to see
  space: { 30153: 14, 30154: 13 }, // level to play, level to see
  jigsaw: { 30080: 100 }, // boxes until a piece that fits everywhere
  // From 30411 on as the balloon's from 30211.
  butterfly: {
    30121: 900, // seconds of a colour butterfly
    ...{ 30411: -30, 30412: 20, 30413: 4, 30414: 30, 30415: 4, 30416: 4 },
    ...{ 30418: 100, 30419: 600, 30421: 6 },
    ...{ 30426: 300, 30427: 600, 30428: 10, 30429: 135, 30430: 300 },
  },
  candy: { 30269: 14 }, // level
  balloon: {
    30211: -30, // chance, then what raises it
    30212: 20,
    30213: 4,
    30214: 30,
    30215: 4,
    30216: 4, // energy for a point
    30218: 100,
    30219: 600,
    30220: 900,
    30221: 6,
    30222: 50,
    30223: 2,
    30224: 2,
    30225: 100,
    30226: 300, // seconds in the game before a first binge: within one sitting
    30227: 600,
    30228: 10,
    30229: 135, // its pool: a daily player's rests at about 130
    30230: 300,
    30232: 540,
    30233: 3, // shown a day
    30234: 5, // level
  },
  moon: {
    30175: 10, // merges for an item
    30176: 10, // chances of the first two items, before and after the first full board
    30177: 10,
    30178: 10,
    30179: 10,
    30191: 32,
    30081: 10,
    30082: 3,
  },
  // Levels to see and to play, also of the moon event.
  pinata: { 30184: 15, 30185: 16, 30235: 20, 30236: 50 },
  firefly: {
    30238: 11, // level; also the seconds until the pinata's hint
    30239: 10,
    30240: 3, // energy for a point
    30244: 180,
    30245: 180,
    30246: 60,
    30247: 50,
    30248: 10,
    30249: 180,
  },
  workshop: {
    30257: 300,
    30258: 5,
    30259: 300,
    30260: 1, // diamonds a minute to open early
    30261: 230001, // bundle for sharing
    30262: 30,
    30263: 900,
    30264: 120,
    30265: 4,
  },
} satisfies Readonly<Record<string, Readonly<Record<number, number>>>>;

/** The workshop asks for this one by an empty id. */
const workshopLevel = 11;

export const tunables = {
  packs: [
    ...Object.values(numbers).flatMap((group) =>
      Object.entries(group).map(([id, unlockprice]) => ({ id, unlockprice })),
    ),
    { id: '', unlockprice: workshopLevel },
  ],
  packArrays: [
    // Groups of players who see the tasks of the players' club, and the daily tasks.
    { id: '9990012', unlockprice: ['1', '2', '3', '4'] },
    { id: '9990024', unlockprice: Array.from({ length: 16 }, (_, index) => String(index + 1)) },
  ],
} satisfies Tables;
