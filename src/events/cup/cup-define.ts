/** Ids of the cups in the table `levelChallengePasss`. */
export const CupId = { SUMMER: '1450001', WINTER: '1450002' } as const;

/** Kinds of cups: the values of the column `condition` in the table `levelChallengePasss`. */
export const CupKind = {
  /** Open permanently, from a certain player level on. */
  Level: 1,
  /** Open while a live event names the cup, and reset with each run. */
  Limited: 2,
} as const;

/**
 * The actions that achievements count: values of the column `taskType` in the table `achieveTasks`.
 */
export const CupAchieveTaskType = { COMPLETE_TASK: 1, CONSUME_POWER: 2 } as const;
export type CupAchieveTaskType = (typeof CupAchieveTaskType)[keyof typeof CupAchieveTaskType];

/** The pages of the window that explains a cup. */
export const CupIntroSelectType = { LEVEL: 0, TASK: 1 } as const;
export type CupIntroSelectType = (typeof CupIntroSelectType)[keyof typeof CupIntroSelectType];

/**
 * Id of the item for the main board that the player gets for each win after the first one. By then,
 * the player already has the cup's theme.
 */
export const LATER_PRIZE_ITEM = '10186';

/** The "activity_name" in analytics reports. */
export const CUP_ACTIVITY_NAME = 'levelChallenge';

/**
 * Settings of a cup that aren't in its table rows. All cups share the same tables, so only an
 * item's chain shows which cup the item belongs to.
 */
export interface CupConfig {
  readonly chains: readonly string[];
  /** The first digits of the ids of the cup's rows in the table `summerBoards`. */
  readonly layout: string;
  readonly bubbleBreakItemId: string;
  /** Id of the item for the main board that the player gets for the first win. */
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
