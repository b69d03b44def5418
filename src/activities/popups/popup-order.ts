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

/** What a link that the player has followed leads to. Not even a timed shift puts it off. */
const followedLinks = ['LaunchGiftTask', 'JigsawGiftTask', 'FeedCardTask'] as const;

/**
 * The whole order of what comes up by itself: of all that waits, what stands here first comes first,
 * whenever it was asked for. Only the first news of a new level follows the level's own list. When each may
 * come is in `README.md`.
 */
export const occasions = {
  /** The lane is open, and the first guide has been given; or a new day has begun there. */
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

  /** Something was built, and that has brought a new level. */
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

  /** Between the board and another page, where an offer interrupts nothing. */
  PageChange: ['TabUnlockGuideTask', 'OnlineTimeGiftTask', 'AdGiftBoxTask'],

  /** The player has left the board. */
  DisplayGiftFlow2: ['MidAutumnEndViewTask'],

  /** The store, a reward or the like has closed. */
  CloseView: [
    'JigsawRuleViewTask',
    'LittleShopWaitTask',
    'DreamStartViewTask',
    'MatchCardTaskCheckTimeoutTask',
  ],

  /** Every half minute. */
  OnlineInterval: [
    // All else waits for it.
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

  /** An event has opened or closed. */
  EventChange: ['CandyActivityOverTask', 'HalloweenEndViewTask', 'SpaceTravelGameOverTask'],

  /** What has just happened brings one of these. Each is asked for alone. */
  Play: [
    // By a link, or a shortcut
    ...followedLinks,
    'QqShortcutRewardTask',
    // By a move, or by the end of a run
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
    // By a new day, or a purchase
    'VipRewardViewTask',
    ...rankAwards,
    'BalloonRankAwardTask',
    // By the time at play
    'DoubleBetTask',
    'BankNewsTask',
    'BalloonPackTask',
    'ScratchPackTask',
    'SubscribeViewTask',
  ],
} as const;

type Occasion = keyof typeof occasions;
export type PopupName = (typeof occasions)[Occasion][number];

/** Each name once, at its first place. */
export const popupOrder: readonly PopupName[] = [...new Set(Object.values(occasions).flat())];

const askedAtStart: readonly PopupName[] = occasions.GameStart;

/**
 * What comes of playing on, by a move or by the time at play, and of a link that the player has followed.
 * The rest of `Play` comes at a start, too.
 */
export const causedByPlayer: readonly PopupName[] = [
  ...followedLinks,
  ...occasions.Play.filter((name) => !askedAtStart.includes(name)),
];
