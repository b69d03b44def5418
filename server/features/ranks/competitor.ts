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

/** A run of an event that the player has entered, until it is settled. */
export interface Entered {
  readonly runId: number;
  readonly cupId: string;
  readonly settledDays: number;
}

/** A player's part in one week. */
interface CompetitorWeek {
  week: number;
  /** As they were when that week began. */
  lastWeek: { stars: number; starsAt: number; region: Region };
  grade: number;
  /** 0 without a seat in the week before. */
  lastGrade: number;
  /** The number of the league group in this week and in the one before. */
  group: number | null;
  lastGroup: number | null;
  /** Won by the week before. */
  titles: Title[];
  wornTitleId: number;
}

/** All that the rankings know of one player. */
export interface Competitor extends CompetitorWeek {
  readonly uid: string;
  face: Face;
  /** The most stars ever earned that a save has shown, and when it was. */
  stars: number;
  starsAt: number;
  region: Region;
  /** One that lay far ahead of the clock. */
  aside?: CompetitorWeek;
  /** The points of each pass that have been counted. */
  passPoints: Record<string, number>;
  entered: Entered[];
  /**
   * Not claimed yet, oldest first. Their ids count up to `lastRecordId`, and a restored store gives them a
   * second time. So `sRecordId` says what a reward was won in; it is empty for a title, which pays nothing.
   */
  settlements: Settlement[];
  lastRecordId: number;
}

export const competitors = new Documents<Competitor>('competitor');

/** A request's context, with the player whom it is about. */
export interface Contest
  extends Pick<Context, 'transaction' | 'now' | 'tables' | 'calendar' | 'seats'> {
  readonly competitor: Competitor;
}

export const createContest = (context: Context, competitor: Competitor): Contest => ({
  transaction: context.transaction,
  now: context.now,
  calendar: context.calendar,
  seats: context.seats,
  competitor,
  get tables() {
    return context.tables;
  },
});

/** For players whom nothing else may ever bring here. */
export async function settleForAbsent(
  context: Context,
  uids: readonly string[],
  settle: (contest: Contest) => Promise<void>,
): Promise<void> {
  for (const uid of uids) {
    const competitor = await competitors.getIfIntact(context.transaction, uid);
    if (!competitor) continue;
    await settle(createContest(context, competitor));
    competitors.put(context.transaction, uid, competitor);
  }
}

/**
 * Whoever deletes the account leaves a bot in the lists, with the same scores: others may still be settled by
 * them, and keep their places.
 */
export const successorBotId = ({ competitor, now }: Contest): string =>
  botId(combineSeeds(Number(competitor.uid), now));

export function addSettlement(competitor: Competitor, result: Omit<Settlement, 'recordId'>): void {
  competitor.settlements.push({ ...result, recordId: ++competitor.lastRecordId });
}

/** See `Reason` in `lost-gifts.ts`. */
export const settlementCause = ({ sRecordId }: Settlement): string => `rank-${sRecordId}`;
