/**
 * What start-up creates, in this order. Saved data, prefabs and other features hold these names. The
 * class of a feature that isn't built yet is left out.
 */

/** They talk to the player before anybody is logged in. */
export const frontControllerNames: readonly string[] = [
  'LoginTipsViewController',
  'PrivacyViewController',
  'PrivacyDetailViewController',
  'LoginNoticeViewController',
  'PluginActivityController',
  'LoginBanPromptViewController',
];

/**
 * These names stand in full, because nothing is added to them, while the two lists below get their
 * endings from a map. A name is a plain string to the compiler, so a misspelt one still compiles.
 * The position in the array matters as much as the name: moving an entry changes when it is
 * created in relation to the others.
 */
export const customManagerNames: readonly string[] = [
  'LoadingManager',
  'TickManager',
  'PlayerManager',
  'TaskManager',
  'ActivityManager',
  'TipsManager',
  'MoveOutManager',
  'GuideManager',
  'UpdateManager',
  'RewardManager',
  'GameAdManager',
  'OnGameStartManager',
  'ServerConfigManager',
  'TabBarManager',
];

/** Each with "Controller" at its end. */
export const controllerNames: readonly string[] = words(`
  StoreHotSale GiftPack Jigsaw BoardExtraBorn ActivityPackage Bank Card PassCard CardGive StoreBuy
  ButterFly Cup ToolItem Theme CupAchieveTask Chef SpaceTravel PetPassCard Scratch
  ActivityGiftpack MidAutumn MidAtumPackage Balloon BalloonGiftPack MainBP MainBpAchieveTask
  Halloween HalloweenGiftpack Firefly FireflyMatch FireflyGiftPack DreamActivity Workshop
`).map((name) => `${name}Controller`);

/** Each with "ViewController" at its end; two are plain controllers and stand with their full names. */
export const viewControllerNames: readonly string[] = words(`
  Story Tab CupTab Main Room BuildRoom Animation ChapterMap CompleteRoom PassRoom ChapterStory
  Board WareHouse UnclaimedItemList MergeLine MergeLineItemDetail SalePrompt CustomBox StatusBar
  Store LittleShop PlusPower GiftPack LimitGift VipReward StoreHotSaleQuick Atlas LevelInfo
  UpLevel Setting Mail MailDetail GrowthFund FinishGrow ActivityGiftpack ActivityPackage
  CommonReward Notice Tutorial Common ScreenTouch Authorize Migrate RoomPuzzle WxShare
  ExchangeCode NpcDrawing PassCardRemind PassCardSure MainPassCard MainRule SnowSelectGroup
  SnowRank SnowReward PassCardUnlock Congrats Invite Jigsaw JigsawComplete JigsawRule GiveJigsaw
  Reward JigsawPassCard JigsawRecord Pay Subscribe Bank BankFloatingWindowController QqCollection
  QqShare QqSigns QqSubscribe Card CardIntroduce CardFunction GroupDetail CardBattlepass
  CardCollectReward VideoChest CardGift GiveCard GetCard CardIntro CardTaskRefresh ChangeList
  CardTaskKeep CardRule LifelongFund Market BuyCard CardHistory CardGroupHistory BoardOrder
  IosPurchase ButtlyRank ButtlySltGroup ButtlyRankRule ButtlyRankAward ButterFlyColor
  ButterFlyBinge ButterFlyRule ButterFlyUpgrade ButterFlyPassCard ButterFlyPassCardUnlock
  CustomBoxDesc SummerPasscard CupList CupBoard CupRoom Theme MyCups RestartTips CupAchieveTask
  CupRank CupSltGroup CupRankRule CupRankAward CupIntro GetCup CircleTaskController MainRank
  MainSltGroup MainRankRule MainRankAward SidebarReward DySubscribe ChefBoard ChefRank
  ChefSltGroup ChefRankRule ChefRankAward ChefRule ChefGuide ChefDesc ChefPassCard
  ChefPassCardRule SpecialVideo SpaceCompetition SpaceTravelRule SpaceTravelRankReward SignIn
  SpaceTravelGameOver Returning PetPassCardUnlock PetPassCard PetRule PetUpgrade PetSltGroup
  PetRank PetRankRule PetRankAward PetEvent PetUsePrompt AdGiftBox MidAutumnActivityOpen
  MidAutumnActivity MidAtumRank MidAtumSltGroup MidAtumRankRule MidAtumRankAward MidAtumPassCard
  MidAtumPackage CardDivination MergeRecord CardSelect CardDivinationRule MatSelect CardAnimation
  CardDivinationReward DoubleBet DoubleBetTips Scratch ScratchRule ScratchPassCardRule
  ScratchPassCard ScratchStart ScratchGetRewardInfo CommonInfo BalloonBinge BalloonLimit
  BalloonTaskCompletePrompt BalloonRankAward BalloonRankRule BalloonRank BalloonSltGroup
  BalloonRule BalloonPassCard BalloonCatch BalloonGiftPack MainLineBpPassCard
  MainLineBpPassCardRule MainLineOpenPanel MainBpAchieveTask MainLineUnlock MainLineWelcomeBack
  HalloweenActivity HalloweenGiftpack HalloweenEnd HalloweenRule HalloweenStart HalloweenReward
  FireflyMatch FireflyReceive FireflyEnd FireflyGiftPack FireflyEventAnim FireflyRule MidAutumnEnd
  TabRank TabPastRank TabRankTip TabRankReward TabRankRule TapEnterGroup TapEnterGroupDailyShow
  DreamRule DreamActivity DreamValuePrompt SpritePassCard WorkShopActivityOpen WorkShopRank
  WorkShopRankRule WorkShopRankAward WorkShopSltGroup WorkshopTaskOpenTip WorkshopSettle
  WorkshopTips WorkShopRule
`).map((name) => (name.endsWith('Controller') ? name : `${name}ViewController`));

/**
 * Turns a block of names into an array, keeping their order and any duplicates. The lists above
 * call it while the module is still loading, which works because a function declaration is
 * hoisted; as a const arrow function down here, it would throw before the first list existed. For
 * example, "StoreHotSale GiftPack" becomes two entries, which the first map turns into
 * StoreHotSaleController and GiftPackController. In the second list, GiftPack becomes
 * GiftPackViewController, so the same short name can stand in both, and CircleTaskController stays
 * as it is.
 */
function words(text: string): string[] {
  // The template texts begin and end with a line break. Without trim, split would return an empty
  // entry at each end, and the maps would turn these into the bare names "Controller" and
  // "ViewController". The pattern takes a whole run of white space as one separator, so line
  // breaks and indentation within a list make no difference, and names can be wrapped freely. A
  // name itself can't contain a space.
  return text.trim().split(/\s+/);
}
