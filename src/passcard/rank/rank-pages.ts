import { PlayerManager } from '../../player/player-manager';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';

/** Without `pageRankId` it asks for the places after the last one that is held. */
export type PageRequest = Partial<pbMsg.NcGetActivityRank>;

/** One list of the server, as far as it has been fetched. */
export class RankPages {
  /** Null until a page with rows has come. */
  data: pbMsg.NsGetActivityRank | null = null;
  /** A page came back empty. */
  isComplete = false;
  private loading: Promise<boolean> | null = null;

  /** The place of the last row held; 0 before the first page. */
  get lastRank(): number {
    return this.data?.rankList.at(-1)?.rankId ?? 0;
  }

  /** Returns whether the server replied. A second call meanwhile waits for the same page. */
  load(request: PageRequest): Promise<boolean> {
    this.loading ??= this.fetch(request).finally(() => {
      this.loading = null;
    });
    return this.loading;
  }

  private async fetch(request: PageRequest): Promise<boolean> {
    // The server reads the player's present score from the record; a past list stays as it is.
    if (!this.data && !request.rankDay) await PlayerManager.flush();
    const body = pbMsg.NcGetActivityRank.create({ pageRankId: this.lastRank, ...request });
    const { reply } = await ask(body, pbMsg.NsGetActivityRank);
    if (!reply) return false;
    this.append(reply);
    return true;
  }

  private append(page: pbMsg.NsGetActivityRank): void {
    const held = this.data?.rankList ?? [];
    // A server that was restarted between two pages ranks anew: it may repeat a player, and name
    // another place for the player's own row, which must stay the one that is marked.
    const known = new Set(held.map(({ userId }) => userId));
    const fresh = page.rankList.filter(({ userId }) => !known.has(userId));
    if (fresh.length === 0) {
      this.isComplete = true;
      return;
    }
    const { userId: self } = PlayerManager.instance.userData.playerData;
    const own = held.find(({ userId }) => userId === self);
    if (own) Object.assign(page, { selfRank: own.rankId, selfValue: own.value });
    this.data = Object.assign(page, { rankList: [...held, ...fresh] });
  }
}
