export const GuidePrefKey = {
  /** Set when the player has opened the store. No guide has to lead there any more. */
  StoreOpen: 'com.game.guide.store.open',
  /**
   * Prefix of the keys that count how often a guide's row has started on this device. The row's id
   * follows.
   */
  StartCount: 'com.game.new.guide.',
} as const;

/**
 * For each checker, the row of the guides' table that it starts. The checkers' names are saved in
 * the player's record.
 */
export const checkerGuides = {
  RookieGuideChecker: '210001',
  RoomFirstPuzzleChecker: '210038',
  RoomSecondPuzzleChecker: '210040',
  FirstCompleteTaskChecker: '210009',
  FirstBuildRoomChecker: '210011',
  UnclaimedItemChecker: '210013',
  BubbleChecker: '210082',
  BuyEnergyChecker: '210020',
  StoreChecker: '210022',
  EnergyUseChecker: '210024',
  BuildRoomChecker: '210025',
  ProduceItemDetailChecker: '210026',
  ProduceItemSpeedUpChecker: '210030',
  ForceWareHouseChecker: '210090',
  BuildRoomPromptChecker: '210031',
  WareHouseChecker: '210032',
  CompleteTaskChecker: '210033',
  MergeChecker: '210034',
  BornChecker: '210035',
  MainRoomToBoardChecker: '210036',
  MainRoomBuildChecker: '210037',
  ClickCardTabChecker: '210042',
  CardIntroChecker: '210043',
  CardIntroNextChecker: '210044',
  CardIntroCloseChecker: '210045',
  MainCardFirstOpenChecker: '210046',
  SeasonCardFirstOpenChecker: '210047',
  ButterFlyAppearChecker: '210049',
  ButterFlyCollectChecker: '210050',
  ButterFlyBingeChecker: '210051',
  ClickCupTabChecker: '210057',
  CupIntroChecker: '210058',
  CupUnlockChecker: '210061',
  CupStartChecker: '210064',
  ThemeChecker: '210052',
  ChefRookieChecker: '210065',
  SpaceCompetitionChecker: '210084',
  PetItemUseChecker: '210091',
  PetItemMergeChecker: '210092',
  PetTaskChecker: '210093',
  MidAutumnMergeChecker: '210095',
  MidAutumnMiniBoardCheck: '210097',
  MidAutumnDoubleClickMiniBoardCheck: '220002',
  ScratchItemBornChecker: '220008',
  ScratchChecker: '220010',
  ScratchPromptChecker: '220011',
  BalloonAppearChecker: '220012',
  BalloonCollectChecker: '220013',
  BalloonBingeChecker: '220014',
  HalloweenTaskChecker: '220015',
  HalloweenViewChecker: '220016',
  HalloweenViewClickPumpkinChecker: '220022',
  FireflyBottleGetChecker: '220023',
  FireflyCatchChecker: '220024',
  FireflyBottleAchievedChecker: '220025',
  FireflyCatchWithFullBottleChecker: '220026',
  FireflyMatchAppearChecker: '220027',
  FireflyEventAppearChecker: '220028',
  FireflyMatchBeginChecker: '220029',
  FireflyFullBottleClickChecker: '220036',
  ClickRankTabChecker: '220037',
  TabRankRuleChecker: '220038',
  DreamActivityStartChecker: '220040',
  DreamToBoardChecker: '220041',
  WorkshopGuideChecker: '220044',
  CardDivinationChecker: '220047',
  CandyGetChecker: '220048',
  CandyEntranceChecker: '220049',
  CandyMatchChecker: '220050',
  CandyFirstCheckPointChecker: '220051',
  CandyWelFreeRewardChecker: '220052',
  JigsawBoxChecker: '220070',
  JigsawPlaceChecker: '220071',
} as const;

export type CheckerName = keyof typeof checkerGuides;

export const checkerNames = Object.keys(checkerGuides) as CheckerName[];
