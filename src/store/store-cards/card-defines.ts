/** The store card that a window shows. */
export enum StoreCardView {
  Try = 0,
  Vip = 1,
  Ad = 2,
  WeelyPass = 3,
  /** The VIP card in the form of a reminder to buy or renew it. */
  Renewal = 4,
}

/** The durations for which the VIP card is sold. */
export enum StoreCard {
  Week = 0,
  Month = 1,
  Year = 2,
}

/* These three enums are used in reports. They say how the weekly pass was offered and bought. */

export enum WEEKLY_PASS_TRIGGER_SCENE {
  none = 0,
  notBuy = 1,
  hasBuy = 2,
  hasOneDay = 3,
  renewal = 4,
  plusEnergy = 5,
  storeHotSale = 6,
}

export enum WEEKLY_PASS_BUTTON {
  none = 0,
  pay = 1,
  renewal = 2,
}

export enum WEEKLY_PASS_ENTRENCE {
  none = 0,
  activeOpening = 1,
  plusEnergyBubble = 2,
  oneDayPopUp = 3,
  expiredPopUp = 4,
}

export interface QuickViewOptions {
  readonly StoreCardView: StoreCardView;
  readonly triggerScene?: WEEKLY_PASS_TRIGGER_SCENE;
  readonly entrence?: WEEKLY_PASS_ENTRENCE;
}

/** The ids of the cards' rows in the hot-sale table. */
export const CardId = {
  trial: '170001',
  week: '170002',
  month: '170003',
  year: '170004',
  skipAd: '170005',
  weeklyPass: '170020',
} as const;

export const vipRowIds = [CardId.week, CardId.month, CardId.year] as const;

export const CardPrefKey = {
  TryReminded: 'com.game.hotsell.remind.try.overdue',
  TryReminders: 'com.game.hotsell.remind.try.count',
  VipReminded: 'com.game.hotsell.remind.vip.overdue',
  VipReminders: 'com.game.hotsell.remind.vip.count',
  /** The time of the last skip-ad offer, "_", and the number of such offers on that day. */
  AdOffers: 'com.game.store.hot.sale.ad.popup.date',
  /**
   * When the VIP rights were last offered because the player had been in the game for long enough.
   */
  RightsOffered: 'com.game.store.hot.sale.rights.popup.date',
  /** Whether the player has seen that the current weekly pass ends. */
  PassAnnounced: 'WEEKLY_PASS_AUTO_SHOW',
  /** Whether the player has looked at the weekly pass today. */
  PassSeen: 'WEEKLY_PASS_RED',
  /** The missed VIP day for which the player last watched a video. */
  DayEarned: 'vip_day_earned',
} as const;
