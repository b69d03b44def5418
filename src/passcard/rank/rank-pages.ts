import { PlayerManager } from '../../player/player-manager';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';

/**
 * A request for one page. Without `pageRankId`, it asks for the places after the last loaded one.
 */
export type PageRequest = Partial<pbMsg.NcGetActivityRank>;

/** The loaded pages of one list on the server. */
export class RankPages {
  /** Null until a page with rows was loaded. */
  data: pbMsg.NsGetActivityRank | null = null;
  /** Whether all pages are loaded, because the server's last page had no new rows. */
  isFullyLoaded = false;
  private loading: Promise<boolean> | null = null;

  /** The place in the last loaded row; 0 before the first page. */
  get lastLoadedRank(): number {
    return this.data?.rankList.at(-1)?.rankId ?? 0;
  }

  /**
   * Loads a page and returns whether the server replied. While a page is loading, further calls
   * wait for that page instead of loading another one.
   */
  uploadScoreAndLoad(request: PageRequest): Promise<boolean> {
    this.loading ??= this.uploadScoreAndFetchPage(request).finally(() => {
      this.loading = null;
    });
    return this.loading;
  }

  /** Returns whether the server replied. */
  private async uploadScoreAndFetchPage(request: PageRequest): Promise<boolean> {
    // Uploads the record first, because the server takes the player's current score from it. Lists
    // of past days no longer change.
    if (!this.data && !request.rankDay) await PlayerManager.flush();
    const body = pbMsg.NcGetActivityRank.create({ pageRankId: this.lastLoadedRank, ...request });
    const { reply } = await askServer(body, pbMsg.NsGetActivityRank);
    if (!reply) return false;
    this.append(reply);
    return true;
  }

  private append(page: pbMsg.NsGetActivityRank): void {
    const held = this.data?.rankList ?? [];
    // If the server restarted between two pages, it ranks the players again. The new page may then
    // repeat a player, or give the player's own row another place. The place that is already marked
    // in the list must stay.
    const known = new Set(held.map(({ userId }) => userId));
    const fresh = page.rankList.filter(({ userId }) => !known.has(userId));
    if (fresh.length === 0) {
      this.isFullyLoaded = true;
      return;
    }
    const { userId: self } = PlayerManager.instance.userData.playerData;
    const own = held.find(({ userId }) => userId === self);
    if (own) Object.assign(page, { selfRank: own.rankId, selfValue: own.value });
    this.data = Object.assign(page, { rankList: [...held, ...fresh] });
  }
}
