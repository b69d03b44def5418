const eventOpenings = [
  'ChefRuleTask',
  'SpaceTravelRuleTask',
  'MidAutumnActivityOpenTask',
  'WorkShopActivityOpenTask',
  'ScratchStartViewTask',
] as const;

const eventRules = [
  'ButterFlyRuleViewTask',
  'JigsawRuleViewTask',
  'MainPassCardViewRuleTask',
  'PetRuleViewTask',
  'BalloonRuleViewTask',
  'FireflyRuleViewTask',
] as const;

const rankAwards = [
  'ButtlyRankAwardTask',
  'CupRankAwardTask',
  'MainRankAwardTask',
  'ChefRankAwardTask',
  'PetRankAwardTask',
  'WorkShopRankAwardTask',
  'MidAtumRankAwardTask',
] as const;

/**
 * Pop-ups that open because the player has followed a link. They open even during a timed shift,
 * which delays most other pop-ups.
 */
const followedLinks = ['CampaignGiftTask', 'JigsawGiftTask', 'FeedCardTask'] as const;

/**
 * All pop-ups, by the occasion on which they are requested. The order matters: among waiting
 * pop-ups of the same urgency, the one that is listed first opens first, no matter when it was
 * requested. After a new level, the order of `LevelUp` applies instead until the player continues
 * to play. `README.md` explains when a pop-up may open.
 */
export const occasions = {
  /**
   * The game has started and the player has finished the first guide, or a new day has begun while
   * the game is open.
   */
  GameStart: [
    'ReturningTask',
    'HalloweenEndViewTask',
    'SignInTask',
    'NoticeViewTask',
    ...rankAwards,
    'SpaceTravelAwardTask',
    'FireflyViewTask',
    'BalloonRankAwardTask',
    'WeeklyPassTask',
    'SettledRewardsTask',
    'ReceiveCardsTask',
    ...followedLinks,
    'QqShortcutRewardTask',
    ...eventOpenings,
    'SpaceTravelGameOverTask',
    'CandyActivityOverTask',
    'MidAutumnEndViewTask',
    'MainPassCardRemindViewTask',
    'ButterFlyPassCardRemindViewTask',
    'ChefPassCardRemindViewTask',
    'PetPassCardRemindViewTask',
    'MidAtumPassCardRemindViewTask',
    'MainBpPassCardRemindViewTask',
    'ScratchRemindViewTask',
    'BalloonPassCardRemindViewTask',
    'CandyPassCardRemindViewTask',
    'SpritePassCardRemindViewTask',
    'HalloweenStartViewTask',
    'MainBpFirstEnterTask',
    'MainLineWelcomeViewTask',
    'MainLineUnlockViewTask',
    'DreamEndViewTask',
    'CandyFirstEnterTask',
    'MainPassCardViewRuleTask',
    'JigsawRuleViewTask',
    'ButterFlyRuleViewTask',
    'PetRuleViewTask',
    'BalloonRuleViewTask',
    'FireflyRuleViewTask',
    'DreamStartViewTask',
    'BankViewTask',
    'LittleShopGameStartTask',
    'VipRewardViewTask',
    'StoreHotSaleQuickViewTask',
    'ShowCircleTask',
    'TapEnterGroupDailyShowViewPopTask',
    'PaidOrdersTask',
    'TabUnlockGuideTask',
  ],

  /** The player has built something and thereby reached a new level. */
  LevelUp: [
    ...eventOpenings,
    ...eventRules,
    'LifelongFundTask',
    'GrowthFundTask',
    'GiftPackViewTask',
    'DreamStartViewTask',
    'LimitGiftViewTask',
    'UpLevelSignInTask',
    'HalloweenStartViewTask',
    'MainBpFirstEnterTask',
    'CandyFirstEnterTask',
    'TabUnlockGuideTask',
  ],

  /** The player has gone from the board to another page or back, so an offer interrupts nothing. */
  PageChange: ['TabUnlockGuideTask', 'OnlineTimeGiftTask', 'AdGiftBoxTask'],

  /** The player has left the board. */
  DisplayGiftFlow2: ['MidAutumnEndViewTask'],

  /** The store, a reward or a similar window has closed. */
  CloseView: [
    'JigsawRuleViewTask',
    'LittleShopWaitTask',
    'DreamStartViewTask',
    'MatchCardTaskCheckTimeoutTask',
  ],

  /** Another half minute of play has passed. */
  OnlineInterval: [
    // Most other pop-ups wait for this one.
    'TabUnlockGuideTask',
    'PluginActivityAutoTask',
    'HalloweenEndViewTask',
    'SpaceTravelGameOverTask',
    ...eventOpenings,
    ...eventRules,
    'DreamStartViewTask',
    'HalloweenStartViewTask',
    'CandyFirstEnterTask',
    'DreamEndViewTask',
    'DreamViewOnlinePopTask',
    'LimitGiftViewTask',
    'StoreHotSaleQuickViewOnlineTask',
    'MidAutumnPackageOpenTask',
    'QqCollectionViewTask',
    'QqSignsViewTask',
    'QqSubscribeViewTask',
  ],

  /** A live event has opened or closed. */
  EventChange: ['CandyActivityOverTask', 'HalloweenEndViewTask', 'SpaceTravelGameOverTask'],

  /**
   * Each of these pop-ups has a trigger of its own, such as a followed link, and is requested alone
   * when that happens.
   */
  Play: [
    // The player has followed a link or a shortcut
    ...followedLinks,
    'QqShortcutRewardTask',
    // After something that the player did, or at the end of a live event
    'SettledRewardsTask',
    'MidAutumnEndViewTask',
    'PassLevelTask',
    'CupTrophyTask',
    'WorkshopSettleTask',
    'FireflyMatchIntroTask',
    'FireflyMatchFoundTask',
    'FireflyMatchOverTask',
    'FireflyMailTask',
    'SpaceTravelArrivalTask',
    'CandyClaimTask',
    'HalloweenPinataTask',
    'ScratchCardTask',
    'MidAutumnBoardTask',
    'DreamRewardTask',
    'BankReturnTask',
    // A new day has begun, or the player has bought something
    'VipRewardViewTask',
    ...rankAwards,
    'BalloonRankAwardTask',
    // The player has been in the game for a while
    'DoubleBetTask',
    'BankNewsTask',
    'BalloonPackTask',
    'ScratchPackTask',
    'SubscribeViewTask',
  ],
} as const;

type Occasion = keyof typeof occasions;
export type PopupName = (typeof occasions)[Occasion][number];

/** All pop-ups in their order. A name that occurs several times counts at its first place. */
export const popupOrder: readonly PopupName[] = [...new Set(Object.values(occasions).flat())];

const askedAtStart: readonly PopupName[] = occasions.GameStart;

/**
 * Pop-ups that are caused by what the player does in the game, by the time spent in it, or by a
 * link that the player has followed. The other pop-ups in `Play` are missing here, because they can
 * also open at the start of the game.
 */
export const causedByPlayer: readonly PopupName[] = [
  ...followedLinks,
  ...occasions.Play.filter((name) => !askedAtStart.includes(name)),
];
