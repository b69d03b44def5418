/** Rule windows of the start. While one of them is due, there is no offer. */
export const startRules = [
  'MainPassCardViewRuleTask',
  'JigsawRuleViewTask',
  'ButterFlyRuleViewTask',
  'PetRuleViewTask',
  'BalloonRuleViewTask',
  'FireflyRuleViewTask',
  'DreamStartViewTask',
] as const;

/** A start shows one of them at most. */
export const startOffers = [
  'BankViewTask',
  'LittleShopGameStartTask',
  'StoreHotSaleQuickViewTask',
] as const;

/** They can wait for another start, or for a pause in the play. */
export const startNews: ReadonlySet<string> = new Set([...startRules, ...startOffers]);

/** A new level shows one of them at most. */
export const levelUpOffers = [
  'LifelongFundTask',
  'GrowthFundTask',
  'GiftPackViewTask',
  'LimitGiftViewTask',
] as const;

/** What a level can open. While one of them is due, there is no offer. */
export const levelUpNews = [
  'DreamStartViewTask',
  'HalloweenStartViewTask',
  'MainBpFirstEnterTask',
  'CandyFirstEnterTask',
] as const;

const eventOpenings = [
  'ChefRuleTask',
  'SpaceTravelRuleTask',
  'MidAutumnActivityOpenTask',
  'WorkShopActivityOpenTask',
  'ScratchStartViewTask',
] as const;

/** The order of the windows that open by themselves. `choices.ts` leaves some out of each run. */
export const flows = {
  GameStart: [
    'ReturningTask',
    'HalloweenEndViewTask',
    'SignInTask',
    'NoticeViewTask',
    'ButtlyRankAwardTask',
    'CupRankAwardTask',
    'MainRankAwardTask',
    'ChefRankAwardTask',
    'PetRankAwardTask',
    'WorkShopRankAwardTask',
    'MidAtumRankAwardTask',
    'SpaceTravelAwardTask',
    'FireflyViewTask',
    'BalloonRankAwardTask',
    'WeeklyPassTask',
    'ReceiveCardsTask',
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
    ...startRules,
    'BankViewTask',
    'LittleShopGameStartTask',
    'VipRewardViewTask',
    'StoreHotSaleQuickViewTask',
    'ShowCircleTask',
    'TapEnterGroupDailyShowViewPopTask',
  ],
  LevelUp: [
    ...eventOpenings,
    'ButterFlyRuleViewTask',
    'JigsawRuleViewTask',
    'MainPassCardViewRuleTask',
    'PetRuleViewTask',
    'BalloonRuleViewTask',
    'FireflyRuleViewTask',
    ...levelUpOffers,
    'DreamStartViewTask',
    'UpLevelSignInTask',
    'HalloweenStartViewTask',
    'MainBpFirstEnterTask',
    'CandyFirstEnterTask',
  ],
  CloseView: ['JigsawRuleViewTask', 'LittleShopWaitTask', 'DreamStartViewTask'],
  CheckTimeout: ['MatchCardTaskCheckTimeoutTask'],
  DisplayGiftFlow2: ['MidAutumnEndViewTask'],
  PageChange: ['OnlineTimeGiftTask', 'AdGiftBoxTask'],
  OnlineInterval: [
    'PluginActivityAutoTask',
    ...eventOpenings,
    'ButterFlyRuleViewTask',
    'MainPassCardViewRuleTask',
    'PetRuleViewTask',
    'BalloonRuleViewTask',
    'FireflyRuleViewTask',
    'DreamStartViewTask',
    'DreamEndViewTask',
    'DreamViewOnlinePopTask',
    'LimitGiftViewTask',
    'StoreHotSaleQuickViewOnlineTask',
    'MidAutumnPackageOpenTask',
    'QqCollectionViewTask',
    'QqSignsViewTask',
    'QqSubscribeViewTask',
  ],
} as const;

export type FlowName = keyof typeof flows;

/** They find the player in the middle of something, and come round again. */
export const interruptions: ReadonlySet<FlowName> = new Set([
  'CloseView',
  'PageChange',
  'OnlineInterval',
]);

export type PopupName = (typeof flows)[FlowName][number];

/** When one of these views hides, the flow "CloseView" runs. */
export const closeViewTriggers: ReadonlySet<string> = new Set([
  'GiftPackView',
  'StoreView',
  'StoreHotSaleQuickView',
  'PlusPowerView',
  'RewardView',
]);
