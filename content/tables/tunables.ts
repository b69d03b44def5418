import type { TunableListName, TunableName } from '../../src/config/tunable-ids';

/*
 * The numbers that tune the game. The numbers in `tuning` are sent to the game as table rows, so
 * the server can change them without a new build. The constants below it are built into the game.
 */

/**
 * Times are in seconds and chances in percent, unless a comment says otherwise. Features that can
 * open on the same day need different levels, which `tests/content/openings.test.ts` checks.
 */
export const tuning: Readonly<Record<TunableName, number>> = {
  // ---- The player ----
  guideLevelLimit: 5, // bubbles start at this level, too
  eventLevel: 10,
  startDiamonds: 10,
  foundItemDiamonds: 1,
  roomShareEnergy: 5,
  firstShareSeconds: 4, // away from the game for this long counts as shared
  secondShareSeconds: 3,

  // ---- The board ----
  doubleBetLevel: 8,
  maxItemPriceForVideo: 25, // highest price in diamonds of an item that a video can free
  secondsSkippedByVideo: 1800,
  minutesSkippedPerDiamond: 3,
  sideOfferLevel: 8, // store cards and platform rewards appear above this level
  producerSaleLevel: 5, // spare producers can be sold above this level
  wantedBubbleChance: 3,
  freeBubbles: 3,
  bubbleChanceIfAboveOwned: 3,
  bubbleChanceIfNextIsWanted: 8,
  bubbleChancePerLevel: 0,
  bubbleChancePerOrder: 1,
  bubbleChanceIfOwned: -30,

  // ---- Orders ----
  smartOrderPause: 180,
  roseOrderVideos: 3, // videos per day that swap an order
  ordersPerCardOrder: 4,
  cardOrdersAtOnce: 2,
  cardOrderVideoPause: 60,
  starsPerWorkshopPoint: 9,
  cardStarsPerWorkshopPoint: 9,

  // ---- The store ----
  littleShopLevel: 12,
  littleShopPause: 120,
  littleShopOpenings: 3, // pop-ups in one run
  skipAdOfferLevel: 10,
  skipAdOfferPause: 300,
  skipAdOffersADay: 3,
  fullBankPause: 14_400,
  fullBankOpeningsADay: 2,
  subscriptionOffersADay: 3,
  giftPackOffersADay: 3,
  newcomerOffersADay: 2, // pop-ups per day below `eventLevel`, of all offers together
  lifelongFundLevel: 30, // level of the fund's first milestone
  lifelongFundYuan: 100, // yuan that the player must have paid before
  adGiftBoxLevel: 5,
  adGiftBoxPayerWait: 600,
  adGiftBoxPause: 300,
  adGiftBoxLowEnergy: 5,

  // ---- Passes, cups and cards ----
  passReminderLevel: 10, // level of the pass, not of the player
  taskPassLevel: 7,
  cupLevel: 12,
  cardLevel: 18,
  cardsGivenADay: 5,
  cardsTakenADay: 10,
  wishLuckRise: 10,
  // How many of 1000 card merges give a card of this many moons. All others give a card of five
  // moons.
  wishOneMoon: 400,
  wishTwoMoons: 300,
  wishThreeMoons: 180,
  wishFourMoons: 90,

  // ---- Live events ----
  chefShowLevel: 15,
  chefLevel: 16,
  spaceShowLevel: 12,
  spaceLevel: 13,
  candyLevel: 13, // of the player; also the level of the pass from which its reminder opens
  boxesUntilWildPiece: 30, // a wild piece is certain after two or three days of play

  // ---- The pinata and the moon, which take turns ----
  miniEventShowLevel: 13,
  miniEventLevel: 14,
  hammerMerges: 20,
  maxHammers: 50,
  pinataHintDelay: 5,
  moonMerges: 10,
  newMoonWeight: 10,
  crescentWeight: 10,
  laterNewMoonWeight: 10, // used after the first full board
  laterCrescentWeight: 10,
  moonItemsForReminder: 32, // the window pops up for every 32 waiting items
  moonPackOffersADay: 3,

  // ---- The firefly ----
  fireflyLevel: 11,
  fireflyStartScore: 10,
  fireflyEnergyForPoint: 3,
  swarmLoginPause: 180,
  swarmPause: 180,
  swarmPool: 60,
  swarmLowChance: 50, // that the swarm chooses a producer that is nearly empty
  swarmLowItemCount: 10,
  swarmSeconds: 180,

  // ---- The workshop ----
  workshopLevel: 11,
  firstShiftPause: 120,
  shiftPause: 300,
  shiftPauseRise: 300, // added for each earlier shift of the day
  shiftPauseRises: 4,
  shiftDiamondsAMinute: 1,
  shiftCountdown: 5,
  shiftSeconds: 900,
  shiftEndSeconds: 30,
  shiftShareBundle: 230001,

  // The butterfly. The chance that a merge makes a butterfly is the sum of four parts. One of them
  // is the pool, a score that grows with the energy that the player spends. In a binge, all items
  // get butterflies for a few minutes.
  butterflyBaseRate: -30,
  butterflyTaskRate: 20, // added if an order wants the next item
  butterflyPoolScoreFactor: 4, // points of the pool that add one percent
  butterflyItemRateBase: 30, // added for an item of level 6
  butterflyItemRateStep: 4, // difference for each level above or below 6
  butterflyEnergyFactor: 4, // energy that adds one point to the pool
  butterflyRareScore: 100, // points of the pool that a rare butterfly needs
  butterflyRareInterval: 600,
  butterflyRareLevel: 6, // lowest level of the item under a rare butterfly
  butterflyBingeOnlineInterval: 300, // from the login to the first binge
  butterflyBingeAppearInterval: 600, // from the start of one binge to the next
  butterflyBingeGridCount: 10, // a binge needs more items than this without a butterfly
  butterflyBingeScore: 135, // points of the pool that a binge needs
  butterflyBingeLastInterval: 300, // how long a binge lasts
  colorButterflySeconds: 900,

  // The balloon. It works like the butterfly, but its rare kind is the limit balloon.
  balloonBaseRate: -30,
  balloonTaskRate: 20,
  balloonPoolScoreFactor: 4,
  balloonItemRateBase: 30,
  balloonItemRateStep: 4,
  balloonEnergyFactor: 4,
  balloonRareScore: 100,
  balloonRareInterval: 600,
  balloonRareLevel: 6,
  balloonBingeOnlineInterval: 300, // within one sitting
  balloonBingeAppearInterval: 600,
  balloonBingeGridCount: 10,
  balloonBingeScore: 135, // the pool of a daily player stays at about 130
  balloonBingeLastInterval: 300,
  limitBalloonSeconds: 900,
  limitBalloonPool: 50, // points of the pool with which it can escape to another item
  limitBalloonItemLevel: 5, // lowest level of that other item
  limitBalloonFactor: 2, // multiplies the points of a limit balloon
  lastLimitBalloonFactor: 2, // the same, after it has escaped for the last time
  limitBalloonMaxPoints: 100,
  balloonPackSeconds: 540,
  balloonPackOffersADay: 3,
};

export const tuningLists: Readonly<Record<TunableListName, readonly string[]>> = {
  clubGroups: ['1', '2', '3', '4'],
  taskPassGroups: Array.from({ length: 16 }, (_, index) => String(index + 1)),
};

const HOUR = 3600;
const DAY = 24 * HOUR;

// ---- Energy ----

/** Energy recovers by itself up to this amount. A new player starts with it. */
export const MAX_POWER = 100;
/** Minutes until one point of energy has recovered. */
export const RE_ONE_POWER_MINUTE = 2;
/** Replace `MAX_POWER` and `RE_ONE_POWER_MINUTE` while the player has a weekly pass. */
export const WEEKLYPASS_MAX_POWER = 120;
export const WEEKLYPASS_RE_ONE_POWER_MINUTE = 1;
/** Energy that the weekly pass adds to each rewarded video. */
export const WEEKLY_PASS_VIDEO_BONUS = 5;

// ---- Store cards ----

/** Days for which each store card is valid. The skip-ad card never ends. */
export const STORE_CARD_DAYS = { trial: 3, vipWeek: 7, vipMonth: 30, vipYear: 365, weeklyPass: 7 };

// ---- The board ----

/** Seconds until a bubble bursts. */
export const BUBBLE_LIFE = 120;
export const LAST_LEVEL_WITH_FREE_BUBBLES = 7;
/** Merges into items below this level never bring a gift star. */
export const LOWEST_LEVEL_WITH_GIFT_STAR = 8;

// ---- Orders ----

/**
 * Orders of the story that are open at the same time. With more, players would have to search the
 * strip.
 */
export const MOST_STORY_ORDERS = 4;
/**
 * Stars that a rose order pays in addition to each rosette. This is a little less than other orders
 * pay for the same work.
 */
export const STARS_PER_ROSE = 11;
/** Seconds between two swaps of a rose order. */
export const ROSE_ORDER_SWAP_PAUSE = 60;

// ---- Passes ----

/** Price of one level of a pass, in diamonds. */
export const PASS_LEVEL_PRICE = 300;

// ---- Cards ----

/** Stars for each moon of a card that comes out of a card box. */
export const CardSingleMoonGetStarCount = 10;
/** Card boxes that a player can get for videos each day. */
export const CARD_BOX_VIDEOS_A_DAY = 3;
/** Diamonds for the first, second and third card box that a player buys on the same day. */
export const CARD_BOX_PRICES = [5, 8, 12];
/** The card market opens this many seconds before the season ends. */
export const CARD_MARKET_SECONDS = 3 * DAY;

// ---- The cat ----

/** The hungry cat begs at this interval, in seconds. After this many times, it also meows. */
export const CAT_BEGS_EVERY = 6;
export const CAT_BEGS_PER_MEOW = 10;
/** Energy that the player spends for each snack of level 1. */
export const CAT_SNACK_COST = 8;
/** Seconds from the start of one order of the cat to the start of the next. */
export const CAT_ORDER_PAUSE = 3 * HOUR;

// ---- Other live events ----

/** Seconds that a cup challenge lasts, unless the run of its cup closes sooner. */
export const CUP_CHALLENGE_SECONDS = 3 * DAY;
/** Energy that the player spends on average for one jigsaw box. */
export const JIGSAW_BOX_COST = 90;
/** Energy that the player spends on average for one scratch ticket. */
export const SCRATCH_TICKET_COST = 150;
/** Scratch coins at the start of each run. */
export const SCRATCH_WELCOME_COINS = 5;
/** Energy for each scratch coin that is left at the end. Scratching gives a little more. */
export const SCRATCH_COIN_REFUND = 8;
/** Diamonds for the first scratch card bought on a day. Each further card costs this much more. */
export const SCRATCH_CARD_PRICE = 2;
/**
 * The level that opens the constellation event. It lies between the levels that open the cups and
 * the cards, because only one new thing should open at each level.
 */
export const DREAM_LEVEL = 15;
/**
 * Seconds for which a constellation can be played, and seconds from its end until the next one can
 * start.
 */
export const DREAM_SECONDS = 7 * DAY;
export const DREAM_PAUSE = 7 * DAY;

// ---- Gifts and savings ----

/** The level that opens the piggy bank: the first one without tutorials. */
export const BANK_LEVEL = 6;
/** The level that opens the calendar of daily gifts. */
export const SIGN_IN_LEVEL = 10;
/** Players below this level aren't asked to invite friends. */
export const INVITE_LEVEL = 5;
/** Days of absence after which a player gets the gifts for coming back. */
export const DAYS_AWAY_FOR_GIFTS = 7;
