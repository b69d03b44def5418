/**
 * Whether a view can only be reached by playing. These are pages, views that are always on the
 * screen or cover all of it, and the warehouse, which belongs to a board. If a test opened them by
 * name, they would lie on top of each other.
 */
export const isOnlyReachedByPlay = (name: string): boolean =>
  /^((Cup)?(Tab|Room|Board)|Main|Animation|StatusBar|ScreenTouch|Story|Tutorial|WareHouse|Card|TabRank)View$/.test(
    name,
  );

const pack = { triggerType: 1 };
const group = { groupMax: 10, current: 0 };
const award = { rankType: 1, rank: 2, score: 1730, propsId: '' };
const words = { title: '桂花小巷', content: '桂花小巷', tip: '桂花小巷' };

/**
 * Sample parameters for windows that can't open without one. Each pattern matches names of windows.
 */
const samples: readonly (readonly [name: RegExp, sample: unknown])[] = [
  [/^(Common|LoginNotice)View$/, words],
  [/^LoginTipsView$/, 3],
  [/^LoginBanPromptView$/, '100248813_86400'],
  [/^PlayerChoiceView$/, { guestLevel: 3, accountLevel: 19 }],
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

export const sampleParameterFor = (name: string): unknown =>
  samples.find(([one]) => one.test(name))?.[1];

/**
 * Whether a window needs an object of the running game, such as a card that was won. Without the
 * object, the window opens and logs an error, but its prefab, pictures and code still load.
 */
export const needsRealObject = (name: string): boolean => bare.some((one) => one.test(name));

const bare = [
  /^(Reward|SalePrompt|CustomBox|ChapterStory|RoomPuzzle|MailDetail|Notice|LimitGift)View$/,
  /^Card(CollectReward|Introduce|GroupHistory|TaskKeep|DivinationReward)View$|^GiveCardView$/,
  /^(MainBpAchieveTask|TabRankReward|TabPastRank|GroupDetail|Firefly(Receive|End))View$/,
  /^(CupIntro|RestartTips|GetCup)View$/,
];
