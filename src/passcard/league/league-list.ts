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
/**
 * Players who aren't among the first 100 of the peak list also see their own place, with this many
 * places above and below it.
 */
const NEIGHBOURS = 3;

/**
 * Returns the page to load after the first `loadedPlaces` places of a current list, or null at the
 * end of the list.
 */
export function nextPage(kind: ListKind, loadedPlaces: number, selfRank: number): Page | null {
  if (loadedPlaces < MAX_ROWS)
    return { pageRankId: loadedPlaces, pageCount: Math.min(PAGE_SIZE, MAX_ROWS - loadedPlaces) };
  if (kind !== 'peak' || loadedPlaces > MAX_ROWS || selfRank <= MAX_ROWS) return null;
  const pageRankId = Math.max(MAX_ROWS, selfRank - NEIGHBOURS - 1);
  return { pageRankId, pageCount: selfRank + NEIGHBOURS - pageRankId };
}

/** The loaded part of one list in the rank tab, for this week or the previous one. */
export class LeagueList {
  private readonly pages = new RankPages();

  constructor(
    readonly kind: ListKind,
    readonly isPast = false,
  ) {}

  get data(): pbMsg.NsGetActivityRank | null {
    return this.pages.data;
  }

  get isFullyLoaded(): boolean {
    return this.pages.isFullyLoaded || !this.next;
  }

  /**
   * Loads the next page. Returns whether the server replied, or true if there are no more pages.
   */
  async requestNextPage(): Promise<boolean> {
    const { next } = this;
    if (!next) return true;
    const { rankType, activityParam } = listKinds[this.kind];
    const activityId = League.instance.activity?.id;
    const rankDay = this.isPast ? -1 : 0;
    return this.pages.uploadScoreAndLoad({ activityId, rankType, rankDay, activityParam, ...next });
  }

  private get next(): Page | null {
    const { data, kind } = this;
    if (this.isPast) return data ? null : { pageRankId: 0, pageCount: listKinds[kind].pastRows };
    return nextPage(kind, this.pages.lastLoadedRank, data?.selfRank ?? 0);
  }
}
