import { clock } from '../../engine';
import type { Context, GameRole } from './context';
import { createRefusal } from './errors';

/**
 * A save is refused if there are more entries than this in the list of recent saves, and the oldest
 * of them is less than a minute old. Each save adds two entries.
 */
const WINDOW_COUNT = 10;
const WINDOW_MS = 60_000;
const LARGEST_PAGE = 100;

export interface RankOptions extends Pick<GameRole, 'serverId' | 'roleId'> {
  readonly name?: string;
  readonly period?: string;
  readonly sort?: 'asc' | 'desc';
}

export interface RankQuery extends RankOptions {
  /** Any time within the period whose ranking is wanted. 0 means the current period. */
  readonly statAt?: number;
  page?: number;
  pageSize?: number;
  readonly withUserRole?: boolean;
}

interface RankReply {
  readonly name: string;
  readonly total: number;
  readonly my_rank: number;
  readonly my_score: number;
  readonly items?: readonly {
    readonly user_id: string;
    readonly game_server_id?: string;
    readonly game_role_id?: string;
    readonly game_role_name?: string;
    readonly game_role_avatar?: string;
    readonly game_role_level?: number;
  }[];
}

/** Rankings that the platform service keeps. */
export class Ranks {
  private saveTimes: readonly number[] = [];

  constructor(private readonly sdk: Context) {}

  /**
   * Returns one page of a ranking. Corrects the page and its size in `query`, so that the caller
   * knows which page it got.
   */
  async clampQueryAndGetPage(query: RankQuery = {}) {
    const { sdk } = this;
    sdk.requireLogin();
    query.page = Math.max(query.page ?? 1, 1);
    query.pageSize = Math.min(query.pageSize || 10, LARGEST_PAGE);
    const reply = await sdk
      .post<RankReply>('/plat/v1/rank/game/list', {
        ...rankFields(query),
        ...sdk.roleFields(query),
        stat_at: query.statAt ?? 0,
        page: query.page,
        page_size: query.pageSize,
        with_user_role: query.withUserRole ?? false,
      })
      .catch(sdk.log.logAndRethrow('获取排行榜失败'));
    const items = (reply.items ?? []).map((item) => ({
      userId: item.user_id,
      serverId: item.game_server_id ?? '',
      roleId: item.game_role_id ?? '',
      roleName: item.game_role_name ?? '',
      roleAvatar: item.game_role_avatar ?? '',
      roleLevel: item.game_role_level ?? 0,
    }));
    const { name, total, my_rank: myRank, my_score: myScore } = reply;
    return { name, total, myRank, myScore, items };
  }

  async saveScore(options: RankOptions & { readonly score: number }): Promise<void> {
    const { sdk } = this;
    const { score } = options;
    sdk.requireLogin();
    if (!(score >= 1)) throw createRefusal('分数不能小于1');
    this.countSaveOrRefuse();
    const data = sdk.encryptWithLoginKey({ ...sdk.roleFields(options), score });
    await sdk
      .post('/plat/v1/rank/game/set', { ...rankFields(options), algorithm: 'aes', data })
      .catch(sdk.log.logAndRethrow('保存排行榜失败'));
  }

  private countSaveOrRefuse(): void {
    const now = clock.wallTime();
    const [oldest = now] = this.saveTimes;
    if (this.saveTimes.length > WINDOW_COUNT && now - oldest < WINDOW_MS) {
      throw createRefusal('保存排行榜太频繁');
    }
    this.saveTimes = [...this.saveTimes.slice(1 - WINDOW_COUNT), now, now];
  }
}

const rankFields = ({ name = 'default', period, sort }: RankOptions) => ({ name, period, sort });
