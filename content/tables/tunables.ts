import {
  type TunableListName,
  type TunableName,
  tunableIds,
  tunableListIds,
} from '../../src/config/tunable-ids';
import type { Tables } from './rows';

/**
 * Times are seconds and chances percent, unless said otherwise.
 * Features that can run on one day open at different levels: `tests/content/openings.test.ts`.
 */
export const tuning: Readonly<Record<TunableName, number>> = {
  // The player
  guideLevelLimit: 5, // also where bubbles begin
  eventLevel: 10,
  startDiamonds: 10,
  foundItemDiamonds: 1,
  roomShareEnergy: 5,
  firstShareSeconds: 4, // away for so long counts as shared
  secondShareSeconds: 3,

  // The board
  doubleBetLevel: 8,
  dearestItemForVideo: 25, // in diamonds
  restSecondsForVideo: 1800,
  restMinutesForDiamond: 3,
  sideOfferLevel: 8, // they show above it
  producerSaleLevel: 5, // the same
  wantedBubbleChance: 3,
  freeBubbles: 3,
  bubbleChanceIfNoneAsGood: 3,
  bubbleChanceIfNextIsWanted: 8,
  bubbleChancePerLevel: 0,
  bubbleChancePerOrder: 1,
  bubbleChanceIfThere: -30,

  // Orders
  smartOrderPause: 180,
  roseOrderVideos: 3, // a day
  ordersPerCardOrder: 4,
  cardOrdersAtOnce: 2,
  cardOrderVideoPause: 60,
  starsPerWorkshopPoint: 9,
  cardStarsPerWorkshopPoint: 9,

  // The store
  littleShopLevel: 12,
  littleShopPause: 120,
  littleShopOpenings: 3, // by itself in one run
  skipAdOfferLevel: 10,
  skipAdOfferPause: 300,
  skipAdOffersADay: 3,
  fullBankPause: 14_400,
  fullBankOpeningsADay: 2,
  subscriptionOffersADay: 3,
  giftPackOffersADay: 3,
  newcomerOffersADay: 2, // that open by themselves below `eventLevel`, of all kinds together
  lifelongFundLevel: 30, // that of its first milestone
  lifelongFundYuan: 100, // paid before
  adGiftBoxLevel: 5,
  adGiftBoxPayerWait: 600,
  adGiftBoxPause: 300,
  adGiftBoxLowEnergy: 5,

  // Passes, cups and cards
  passReminderLevel: 10, // of the pass
  taskPassLevel: 7,
  cupLevel: 12,
  cardLevel: 18,
  cardsGivenADay: 5,
  cardsTakenADay: 10,
  wishLuckRise: 10,
  // Of 1000 merges; the rest give a card of five moons.
  wishOneMoon: 400,
  wishTwoMoons: 300,
  wishThreeMoons: 180,
  wishFourMoons: 90,

  // Events
  chefShowLevel: 15,
  chefLevel: 16,
  spaceShowLevel: 12,
  spaceLevel: 13,
  candyLevel: 13,
  boxesUntilWildPiece: 30, // two or three days of play

  // The pinata and the moon, which take turns
  miniEventShowLevel: 13,
  miniEventLevel: 14,
  hammerMerges: 20,
  mostHammers: 50,
  pinataHintDelay: 5,
  moonMerges: 10,
  newMoonWeight: 10,
  crescentWeight: 10,
  laterNewMoonWeight: 10, // after the first full board
  laterCrescentWeight: 10,
  moonItemsForReminder: 32, // waiting; its window then opens by itself
  moonPackOffersADay: 3,

  // The firefly
  fireflyLevel: 11,
  fireflyStartScore: 10,
  fireflyEnergyForPoint: 3,
  swarmLoginPause: 180,
  swarmPause: 180,
  swarmPool: 60,
  swarmLowChance: 50, // of a producer that is nearly empty
  swarmLowStore: 10,
  swarmSeconds: 180,

  // The workshop
  workshopLevel: 11,
  firstShiftPause: 120,
  shiftPause: 300,
  shiftPauseRise: 300, // for each shift of the day
  shiftPauseRises: 4,
  shiftDiamondsAMinute: 1,
  shiftCountdown: 5,
  shiftSeconds: 900,
  shiftEndSeconds: 30,
  shiftShareBundle: 230001,

  // The butterfly. A merge makes one by a chance that is the sum of four parts.
  butterflyBaseRate: -30,
  butterflyTaskRate: 20, // if an order wants the next item
  butterflyPoolScoreFactor: 4, // points of the pool for one percent
  butterflyItemRateBase: 30, // for an item of level 6
  butterflyItemRateStep: 4, // for each level above or below
  butterflyEnergyFactor: 4, // energy for a point of the pool
  butterflyRareScore: 100, // the pool that a rare one needs
  butterflyRareInterval: 600,
  butterflyRareLevel: 6, // of its item
  butterflyBingeOnlineInterval: 300, // from the login to the first binge
  butterflyBingeAppearInterval: 600, // from the start of one binge to the next
  butterflyBingeGridCount: 10, // a binge needs more items than this without a butterfly
  butterflyBingeScore: 135, // the pool that a binge needs
  butterflyBingeLastInterval: 300, // how long it lasts
  colorButterflySeconds: 900,

  // The balloon: as the butterfly, but for the rare one, the limit balloon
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
  balloonBingeScore: 135, // a daily player's pool rests at about 130
  balloonBingeLastInterval: 300,
  limitBalloonSeconds: 900,
  limitBalloonPool: 50, // from which it can run away to another item
  limitBalloonItemLevel: 5, // of that item
  limitBalloonFactor: 2, // what it multiplies its points by
  lastLimitBalloonFactor: 2, // once it can't run away any more
  limitBalloonMost: 100,
  balloonPackSeconds: 540,
  balloonPackOffersADay: 3,
};

const lists: Readonly<Record<TunableListName, readonly string[]>> = {
  clubGroups: ['1', '2', '3', '4'],
  taskPassGroups: Array.from({ length: 16 }, (_, index) => String(index + 1)),
};

function rows<Name extends string, Value>(
  ids: Readonly<Record<Name, string>>,
  values: Readonly<Record<Name, Value>>,
): { id: string; unlockprice: Value }[] {
  return (Object.keys(ids) as Name[]).map((name) => ({ id: ids[name], unlockprice: values[name] }));
}

export const tunables = {
  packs: rows(tunableIds, tuning),
  packArrays: rows(tunableListIds, lists),
} satisfies Tables;
