/**
 * What stays on the screen, or is drawn over all of it, and the warehouse, which is that of a board. The
 * way to these leads through the game: opened by name they would lie over each other.
 */
export const isReachedByTouch = (name: string): boolean =>
  /^((Cup)?(Tab|Room|Board)|Main|Animation|StatusBar|ScreenTouch|Story|Tutorial|WareHouse|Card|TabRank)View$/.test(
    name,
  );

const pack = { triggerType: 1 };
const group = { groupMax: 10, current: null };
const award = { rankType: 1, rank: 2, score: 1730, propsId: '' };
const words = { title: '桂花小巷', content: '桂花小巷', tip: '桂花小巷' };

/** What a window is opened with that needs to be told something. */
const samples: readonly (readonly [name: RegExp, sample: unknown])[] = [
  [/^(Common|LoginNotice)View$/, words],
  [/^LoginTipsView$/, 3],
  [/^LoginBanPromptView$/, '100248813_86400'],
  [/^PlaceholderView$/, { stage: 3, level: 15 }],
  [/^UpLevelView$/, { level: 21, rewards: [] }],
  [/^UnclaimedItemListView$/, { at: { x: 0, y: 0 } }],
  [/^BoardOrderView$/, () => ['10182']],
  [/^MatSelectView$/, []],
  [/^ReturningView$/, { type: 0 }],
  [/^StoreHotSaleQuickView$/, { StoreCardView: 1 }],
  [/^BankFloatingWindow$/, { savingValue: 10, startPosition: { x: 0, y: 0 } }],
  [/^PassCardUnlockView$/, { unlockLevel: 11, unlockPrice: 300 }],
  [/^(PassRule|MainRule)View$/, 'rose'],
  [/^PassCardRemindView$/, { name: 'rose' }],
  [/SltGroupView$/, group],
  [/RankAwardView$/, award],
  [/^TabRankHonorView$/, {}],
  [/^MarketView$/, { type: 1, cardDatas: [] }],
  [/^GiveJigsawView$/, { point: 1, type: 0 }],
  [/^CommonInfoView$/, { type: 0 }],
  [/BingeView$/, { name: 'appear' }],
  [/^ButterFlyColorView$/, { name: 'color' }],
  [/^BalloonLimitView$/, { name: 'limit' }],
  [/^BalloonCatchView$/, { name: 'ran_away' }],
  [/^WorkshopTipsView$/, { name: 'opening' }],
  [/^FireflyEventAnimView$/, { name: 'swarm' }],
  [/^CandyContainerFullView$/, { name: 'full' }],
  [/^GiftPackView$/, { id: '130001' }],
  [/^BankView$|(Gift[Pp]ack|Package)View$/, pack],
];

export const sampleFor = (name: string): unknown => samples.find(([one]) => one.test(name))?.[1];

/**
 * Windows about one of the game's own objects, such as a card that was won. They come without it, and
 * complain, but bring their prefab, pictures and code.
 */
export const needsRealObject = (name: string): boolean => bare.some((one) => one.test(name));

const bare = [
  /^(Reward|SalePrompt|CustomBox|ChapterStory|RoomPuzzle|MailDetail|Notice|LimitGift)View$/,
  /^Card(CollectReward|Introduce|GroupHistory|TaskKeep|DivinationReward)View$|^GiveCardView$/,
  /^(MainBpAchieveTask|TabRankReward|TabPastRank|GroupDetail|Firefly(Receive|End))View$/,
  /^(CupIntro|RestartTips|GetCup)View$/,
];
