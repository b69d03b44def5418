/** Rows of `levelChallengePasss`. */
export const CupId = { SUMMER: '1450001', WINTER: '1450002' } as const;

/** Their column `condition`. */
export const CupKind = {
  /** Open for good from a level on. */
  Level: 1,
  /** Open while an activity names it, and new with each run. */
  Limited: 2,
} as const;

/** What achievements count: the column `taskType` of `achieveTasks`. */
export const CupAchieveTaskType = { COMPLETE_TASK: 1, CONSUME_POWER: 2 } as const;
export type CupAchieveTaskType = (typeof CupAchieveTaskType)[keyof typeof CupAchieveTaskType];

/** The pages of the introduction. */
export const CupIntroSelectType = { LEVEL: 0, TASK: 1 } as const;
export type CupIntroSelectType = (typeof CupIntroSelectType)[keyof typeof CupIntroSelectType];

/** For the main board, with each win after the first: the theme is the player's already. */
export const LATER_PRIZE_ITEM = '10186';

/** The "activity_name" of reports. */
export const CUP_ACTIVITY_NAME = 'levelChallenge';

/** What a cup is besides its rows. The cups share their tables: an item's chain tells whose it is. */
export interface CupConfig {
  readonly chains: readonly string[];
  /** How the ids of its rows in `summerBoards` begin. */
  readonly layout: string;
  readonly bubbleBreakItemId: string;
  /** For the main board, with the first win. */
  readonly prizeItemId: string;
  readonly themeName: string;
  readonly cover: 'sand' | 'ice';
  readonly boardBgColor: string;
  readonly boardGridColors: readonly [string, string];
}

const consecutiveIds = (first: number, count: number): string[] =>
  Array.from({ length: count }, (_, index) => String(first + index));

export const CupBoardConfigMap: Readonly<Record<string, CupConfig>> = {
  [CupId.SUMMER]: {
    chains: consecutiveIds(1600001, 8),
    layout: '16200',
    bubbleBreakItemId: '1610031',
    prizeItemId: '10185',
    themeName: 'summer',
    cover: 'sand',
    boardBgColor: '9fd3ea',
    boardGridColors: ['eefaff', 'dcf1fb'],
  },
  [CupId.WINTER]: {
    chains: consecutiveIds(1600101, 7),
    layout: '16201',
    bubbleBreakItemId: '1611031',
    prizeItemId: '10185',
    themeName: 'winter',
    cover: 'ice',
    boardBgColor: 'b9b4ec',
    boardGridColors: ['fbf8ff', 'eee9fc'],
  },
};
