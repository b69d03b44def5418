/** The two play modes, each with its own rooms and board. */
export enum GameModule {
  None = 0,
  Main = 1,
  Cup = 2,
  All = 65535,
}

export enum UserType {
  Unknown = 0,
  Guest = 1,
  Wechat = 2,
}

/** What the player shares, or the occasion for it. */
export enum ShareType {
  NONE = 0,
  INVITE = 1,
  CHAPTER_COMPLETE = 2,
  CHAPTER = 3,
  WX_VOLUNTARY = 4,
  JIGSAW = 5,
  GiveCaed = 6,
  Workshop = 7,
}

/** Kinds of rewards in the props table. */
export enum PropType {
  RESOURCE = 1,
  ITEM = 2,
  AVATAR_FRAME = 3,
  CARD = 4,
  HOT_SELL = 5,
  MAIN_CARD = 6,
  MATCH_CARD = 7,
}
