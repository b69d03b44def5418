import type { pbMsg } from '../../../src/protocol/messages';
import type { Context } from '../../messages/feature';
import { Documents } from '../../store/documents';
import { botId, combineSeeds } from './bots';

export interface Region {
  readonly provinceId: number;
  /** 0 in a province without cities. */
  readonly cityId: number;
}

export type Title = Omit<pbMsg.TitleInfo, 'isSelect'>;
export type Settlement = pbMsg.ActivityRankSettleRecord;

/** What others see of a player. */
export type Face = Pick<
  pbMsg.Rank,
  'nickName' | 'avatarUrl' | 'level' | 'systemAvatar' | 'avatarBox' | 'businessCard'
>;

/**
 * A run of a live event in whose rankings the player takes part. It is removed when it is settled.
 */
export interface Entered {
  readonly runId: number;
  readonly cupId: string;
  readonly settledDays: number;
}

/**
 * A player's data for one week of the league and of the peak list (the ranking by all stars ever
 * earned).
 */
interface CompetitorWeek {
  week: number;
  /** The player's stars and region when this week began. */
  lastWeek: { stars: number; starsAt: number; region: Region };
  grade: number;
  /** The player's league grade in the previous week; 0 if the player was not in a group then. */
  lastGrade: number;
  /** Number of the player's league group in this week and in the previous one. */
  group: number | null;
  lastGroup: number | null;
  /** Titles that the player has won with the result of the previous week. */
  titles: Title[];
  wornTitleId: number;
}

/** Everything that the rankings store about a player. */
export interface Competitor extends CompetitorWeek {
  readonly uid: string;
  face: Face;
  /** The highest number of earned stars that a save has shown, and when that save arrived. */
  stars: number;
  starsAt: number;
  region: Region;
  /** Data of a week that was far ahead of the clock (see `setWeekAside`). */
  aside?: CompetitorWeek;
  /**
   * How many points of each pass the rankings have already counted, so that a save adds only the
   * new ones.
   */
  passPoints: Record<string, number>;
  entered: Entered[];
  /**
   * Results that the player hasn't claimed yet, oldest first. Their record ids count up to
   * `lastRecordId`, but a store that was restored from a backup uses the same ids again. So
   * `sRecordId` also says in which ranking a reward was won. It is empty for a title, which has no
   * reward.
   */
  settlements: Settlement[];
  lastRecordId: number;
}

export const competitors = new Documents<Competitor>('competitor');

/**
 * What the rankings need to handle a player: parts of the request's context, and the player's
 * `Competitor` document.
 */
export interface CompetitorContext
  extends Pick<Context, 'transaction' | 'now' | 'tables' | 'calendar' | 'seats'> {
  readonly competitor: Competitor;
}

export const createCompetitorContext = (
  context: Context,
  competitor: Competitor,
): CompetitorContext => ({
  transaction: context.transaction,
  now: context.now,
  calendar: context.calendar,
  seats: context.seats,
  competitor,
  get tables(): pbMsg.ClientConfig {
    return context.tables;
  },
});

/**
 * Calls `update` for each of these players, and stores what it has changed. Used to settle rankings
 * without waiting for requests from the players, because they may never return.
 */
export async function updateEachCompetitor(
  context: Context,
  uids: readonly string[],
  update: (context: CompetitorContext) => Promise<void>,
): Promise<void> {
  for (const uid of uids) {
    const competitor = await competitors.getIfIntact(context.transaction, uid);
    if (!competitor) continue;
    await update(createCompetitorContext(context, competitor));
    competitors.put(context.transaction, uid, competitor);
  }
}

/**
 * Returns the id of the bot that replaces a player who deletes the account. The bot has the
 * player's scores, so that the others keep their places until they are settled.
 */
export const replacementBotId = ({ competitor, now }: CompetitorContext): string =>
  botId(combineSeeds(Number(competitor.uid), now));

export function addSettlement(competitor: Competitor, result: Omit<Settlement, 'recordId'>): void {
  competitor.settlements.push({ ...result, recordId: ++competitor.lastRecordId });
}

/** Returns the `cause` that marks this reward as paid in the player's record (see `Reason`). */
export const settlementCause = ({ sRecordId }: Settlement): string => `rank-${sRecordId}`;
