import { pbMsg } from '../../protocol/messages';
import { RankPages } from '../rank/rank-pages';
import { League } from './league';

const { RANK_TYPE_WEEK, RANK_TYPE_TOTAL, RANK_TYPE_REGION } = pbMsg.EnRankType;

export const listKinds = {
  week: { rankType: RANK_TYPE_WEEK, activityParam: '', pastRows: 20 },
  peak: { rankType: RANK_TYPE_TOTAL, activityParam: '', pastRows: 105 },
  province: { rankType: RANK_TYPE_REGION, activityParam: '', pastRows: 55 },
  city: { rankType: RANK_TYPE_REGION, activityParam: '1', pastRows: 55 },
} as const;

export type ListKind = keyof typeof listKinds;

interface Page {
  readonly pageRankId: number;
  readonly pageCount: number;
}

const PAGE_SIZE = 20;
const MAX_ROWS = 100;
/** So many players are shown above and below one who is not among the best of the peak list. */
const NEIGHBOURS = 3;

/** What follows the first `held` places of a present list; null at its end. */
export function nextPage(kind: ListKind, held: number, selfRank: number): Page | null {
  if (held < MAX_ROWS) return { pageRankId: held, pageCount: Math.min(PAGE_SIZE, MAX_ROWS - held) };
  if (kind !== 'peak' || held > MAX_ROWS || selfRank <= MAX_ROWS) return null;
  const pageRankId = Math.max(MAX_ROWS, selfRank - NEIGHBOURS - 1);
  return { pageRankId, pageCount: selfRank + NEIGHBOURS - pageRankId };
}

/** One list of the rank tab, of this week or the last, as far as it is loaded. */
export class LeagueList {
  private readonly pages = new RankPages();

  constructor(
    readonly kind: ListKind,
    readonly isPast = false,
  ) {}

  get data(): pbMsg.NsGetActivityRank | null {
    return this.pages.data;
  }

  get isComplete(): boolean {
    return this.pages.isComplete || !this.next;
  }

  /** Returns whether the server replied. */
  async loadMore(): Promise<boolean> {
    const { next } = this;
    const { rankType, activityParam } = listKinds[this.kind];
    const activityId = League.instance.activity?.id;
    const rankDay = this.isPast ? -1 : 0;
    return !next || this.pages.load({ activityId, rankType, rankDay, activityParam, ...next });
  }

  private get next(): Page | null {
    const { data, kind } = this;
    if (this.isPast) return data ? null : { pageRankId: 0, pageCount: listKinds[kind].pastRows };
    return nextPage(kind, this.pages.lastRank, data?.selfRank ?? 0);
  }
}
