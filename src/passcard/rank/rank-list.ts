import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import {
  type Frame,
  fade,
  fadeInNewContent,
  Label,
  ListView,
  Node,
  Prefab,
  ScrollView,
  TapObserver,
  type Tween,
  timers,
  tween,
  tweens,
} from '../../engine';
import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';
import { ChildView, PLButton } from '../../ui';
import { lineUpRewards } from '../../ui/reward/reward-line';
import { QUICK_REPLY_SECONDS } from '../../ui/slow-load';
import { BaseRankItem, ownRankRow, type RankLook } from './base-rank-item';

export interface RankSource {
  readonly pages: {
    readonly data: pbMsg.NsGetActivityRank | null;
    readonly isFullyLoaded: boolean;
  };
  /** Adds the next page to `pages`. Returns false if the server didn't reply. */
  requestNextPage(): Promise<boolean>;
  /** The picture next to the scores; a star by default. */
  readonly scoreIcon?: Frame | null;
  /** The text key of the notice in an empty list. */
  readonly emptyText?: string;
  lookOf?(rank: pbMsg.Rank, isSelf: boolean): RankLook;
  /** Called after loaded rows were drawn. */
  onShown?(data: pbMsg.NsGetActivityRank): void;
}

const ROW_HEIGHT = 112;
const DIVIDER_HEIGHT = 52;
const SHADOW = 12;
const PRIZE_WIDTH = 92;
/** The next page is requested when fewer than this many rows are left below the visible ones. */
const ROWS_AHEAD = 6;

/**
 * The list of a ranking, on a node from the kit's `rankList`. It loads more pages as the player
 * scrolls. While the player's own row is out of sight, it is shown at the upper or lower edge.
 */
export class RankList extends ChildView {
  private readonly parts = this.needs({
    rank_rows: ListView,
    rank_item_myself_up: Node,
    rank_item_myself_down: Node,
    rank_empty: Node,
    rank_offline: Node,
    rank_retry_btn: PLButton,
    rank_loading: Node,
    rank_hourglass: Node,
    rank_prizes: TapObserver,
    rank_prize_line: Node,
    rank_item: Prefab,
    rank_prize: Prefab,
  });
  private readonly items = new Map<Node, BaseRankItem>();
  private pinnedOwnRows: readonly BaseRankItem[] = [];
  private source: RankSource | null = null;
  private rows: readonly pbMsg.Rank[] = [];
  /** The index of the player's own row; −1 while it isn't among the loaded ones. */
  private ownIndex = -1;
  /**
   * After a failure, the list loads again only if the player taps the button or pulls at the end of
   * the list, or if `retryIfFailed` is called.
   */
  private state: 'ready' | 'loading' | 'failed' = 'ready';
  private hourglassMotion: Tween | null = null;
  /** The fade-out of the previous ranking's rows, while it runs. */
  private leaving: Tween | null = null;

  /**
   * Shows another ranking. The old rows turn pale, and stay until the new ones are loaded or take
   * too long.
   */
  showRanking(source: RankSource): void {
    const { rank_empty, rank_offline } = this.parts;
    const isBlank = this.rows.length === 0 && !rank_empty.active && !rank_offline.active;
    if (isBlank || !this.node.wasVisibleLastFrame) this.replaceRows(source);
    else void this.fadeToRanking(source);
  }

  private async fadeToRanking(source: RankSource): Promise<void> {
    const reply = hasLoadedData(source) ? undefined : source.requestNextPage();
    this.source = null;
    // Stops the animation that may still be moving the old rows in.
    tweens.stopAllOf(this.node);
    const leaving = tween(this.node).to(0.1, { opacity: 90 }).start();
    this.leaving = leaving;
    await Promise.all([leaving.done, reply && timers.withTimeout(QUICK_REPLY_SECONDS, reply)]);
    if (this.leaving === leaving) this.replaceRows(source, reply);
  }

  private replaceRows(source: RankSource, reply?: Promise<boolean>): void {
    // If the hourglass is already visible because the previous list was loading, it stays for this
    // list.
    this.clear(!hasLoadedData(source) && this.hourglassMotion?.isRunning);
    this.source = source;
    if (hasLoadedData(source)) {
      this.redrawRows();
      fadeInNewContent(this.node);
    } else void this.loadMore(reply);
  }

  /** Hides the list without a fade, because something else appears in its place. */
  hideAtOnce(): void {
    this.leaving?.stop();
    this.leaving = null;
    this.source = null;
    this.setState('ready');
    fade(this.node, false, 0);
  }

  clear(isStillAwaited = false): void {
    const { parts } = this;
    if (this.leaving) {
      this.leaving.stop();
      this.leaving = null;
      this.node.opacity = 255;
    }
    this.source = null;
    if (isStillAwaited) this.state = 'ready';
    else this.setState('ready', 0);
    this.rows = [];
    this.scroll.stop();
    parts.rank_rows.numItems = 0;
    this.scroll.scrollToTop();
    // The list has already faded out. If the notice of an empty list also faded slowly, it would
    // reappear together with the next list.
    fade(parts.rank_empty, false, 0);
    this.updateOwnRowAndLoadMore();
  }

  /** Loads again after a failure. Call it when the server can be reached again. */
  retryIfFailed(): void {
    if (this.state === 'failed') void this.loadMore();
  }

  /** Does nothing while the rows of the previous ranking are fading out. */
  redrawRows(): void {
    if (this.leaving) return;
    const { source, parts } = this;
    const data = source?.pages.data;
    this.rows = data?.rankList ?? [];
    this.ownIndex = this.rows.findIndex(({ rankId }) => rankId === data?.selfRank);
    const emptyText = i18nManager.getLabel(source?.emptyText ?? 'rank_list_empty');
    parts.rank_empty.child('notice_text').component(Label).string = emptyText;
    fade(parts.rank_empty, this.rows.length === 0 && Boolean(source?.pages.isFullyLoaded));
    parts.rank_rows.footer = SHADOW + (this.ownIndex < 0 ? ROW_HEIGHT + SHADOW : 0);
    parts.rank_rows.numItems = this.rows.length;
    if (data) {
      const own = ownRankRow(data);
      const look = { ...source.lookOf?.(own, true), divider: undefined };
      for (const item of this.pinnedOwnRows) item.setData(own, true, look, source.scoreIcon);
      source.onShown?.(data);
    }
    this.updateOwnRowAndLoadMore();
  }

  protected override onInit(): void {
    const { rank_rows, rank_item_myself_up, rank_item_myself_down, rank_item } = this.parts;
    rank_rows.header = 6;
    rank_rows.itemHeight = (index) =>
      ROW_HEIGHT + (this.lookOfRow(index).divider ? DIVIDER_HEIGHT : 0);
    rank_rows.setItemRenderEvent((node, index) => this.render(node, index));
    rank_rows.node
      .on('scrolling', this.updateOwnRowAndLoadMore, this)
      .on('scroll-bounced', (side) => {
        if (side === 'bottom') this.retryIfFailed();
      });
    this.pinnedOwnRows = [rank_item_myself_up, rank_item_myself_down].map((place) => {
      const node = rank_item.instantiate();
      place.addChild(node);
      return this.itemFor(node);
    });
    this.parts.rank_retry_btn.onTouchEnd = () => void this.loadMore();
    this.parts.rank_prizes.onTap = () => this.closeDetailAward();
  }

  protected override onDestroy(): void {
    this.leaving = null;
    this.source = null;
  }

  private get scroll(): ScrollView {
    return this.parts.rank_rows.node.component(ScrollView);
  }

  // ---- pages ----

  private async loadMore(reply?: Promise<boolean>): Promise<void> {
    const { source } = this;
    if (!source || this.state === 'loading' || (source.pages.isFullyLoaded && !reply)) return;
    this.setState('loading');
    const hasReplied = await (reply ?? source.requestNextPage());
    if (this.source !== source) return;
    this.setState(hasReplied ? 'ready' : 'failed');
    const isFirst = this.rows.length === 0;
    if (hasReplied) this.redrawRows();
    else tip('UI_internet_error');
    if (isFirst) fadeInNewContent(this.node);
  }

  private setState(state: RankList['state'], fadeSeconds?: number): void {
    const { rank_loading, rank_hourglass, rank_offline } = this.parts;
    this.state = state;
    const isBare = this.rows.length === 0;
    fade(rank_offline, state === 'failed' && isBare, fadeSeconds);
    const isAwaited = state === 'loading' && isBare;
    if (isAwaited && this.hourglassMotion?.isRunning) return;
    // The hourglass fades quickly, because it would cover the new rows.
    fade(rank_loading, false, fadeSeconds ?? 0.06);
    this.hourglassMotion?.stop();
    if (!isAwaited) return;
    const turn = tween(rank_hourglass).by(0.7, { angle: -180 }, { easing: 'backInOut' }).delay(0.6);
    this.hourglassMotion = tween(this.node)
      .delay(QUICK_REPLY_SECONDS)
      .call(() => {
        rank_hourglass.angle = 0;
        fade(rank_loading, true);
      })
      .sequence(turn.repeatForever())
      .start();
  }

  // ---- rows ----

  private render(node: Node, index: number): void {
    const rank = this.rows[index];
    const isSelf = index === this.ownIndex;
    if (rank)
      this.itemFor(node).setData(rank, isSelf, this.lookOfRow(index), this.source?.scoreIcon);
  }

  private lookOfRow(index: number): RankLook {
    const [rank, next] = [this.rows[index], this.rows[index + 1]];
    if (!rank) return {};
    const look = this.source?.lookOf?.(rank, index === this.ownIndex) ?? {};
    return next && next.rankId > rank.rankId + 1 ? { ...look, divider: 'gap' } : look;
  }

  private itemFor(node: Node): BaseRankItem {
    let item = this.items.get(node);
    if (!item) {
      node.width = this.node.width - 2 * SHADOW;
      item = new BaseRankItem(node, (propsId, gift) => this.showDetailAward(propsId, gift));
      this.items.set(node, item);
    }
    return item;
  }

  private updateOwnRowAndLoadMore(): void {
    this.closeDetailAward();
    const side = this.rows.length > 0 ? this.sideOfOwnRow() : 'visible';
    this.parts.rank_item_myself_up.active = side === 'above';
    this.parts.rank_item_myself_down.active = side === 'below';
    if (this.state !== 'ready' || this.rows.length === 0) return;
    const left = (this.scroll.content?.height ?? 0) - this.scrolled - this.node.height;
    if (left < ROWS_AHEAD * ROW_HEIGHT) void this.loadMore();
  }

  private get scrolled(): number {
    return (this.scroll.content?.y ?? 0) - this.node.height / 2;
  }

  /**
   * Returns where the player's own row is. A row that isn't loaded yet counts as below the visible
   * ones.
   */
  private sideOfOwnRow(): 'above' | 'visible' | 'below' {
    if (this.ownIndex < 0) return 'below';
    const { rank_rows } = this.parts;
    const node = rank_rows.visibleItems.get(this.ownIndex);
    if (!node)
      return this.ownIndex < (rank_rows.visibleItems.keys().next().value ?? 0) ? 'above' : 'below';
    const y = (this.scroll.content?.y ?? 0) + node.y;
    const edge = (this.node.height - ROW_HEIGHT) / 2;
    return y > edge ? 'above' : y < -edge ? 'below' : 'visible';
  }

  // ---- what a place would win ----

  private showDetailAward(propsId: string, gift: Node): void {
    const { rank_prizes, rank_prize_line, rank_prize } = this.parts;
    const rewards = rewardsOfProps(propsId);
    const bubble = rank_prizes.node;
    rank_prize_line.width = rewards.length * PRIZE_WIDTH;
    bubble.width = rank_prize_line.width + 40;
    rank_prize_line.x = -bubble.width / 2;
    lineUpRewards(rank_prize_line, rank_prize, rewards);
    bubble.worldPosition = gift.worldPosition;
    bubble.x -= gift.width / 2;
    fade(bubble, true);
    tween(bubble.setScale(0.6)).to(0.16, { scale: 1 }, { easing: 'backOut' }).start();
  }

  private closeDetailAward(): void {
    fade(this.parts.rank_prizes.node, false);
  }
}

const hasLoadedData = ({ pages }: RankSource): boolean =>
  Boolean(pages.data) || pages.isFullyLoaded;
