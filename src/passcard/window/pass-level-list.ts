import { ListView, Node, ScrollView, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';
import { RowViews } from '../../ui/row-views';
import type { PassCard } from '../model/pass-card';
import type { Cell } from '../model/pass-record';
import { PassLevelRow, type RowActions, type ShownProgress } from './pass-level-row';

/** When several rewards are claimed at once, seconds until the next one is marked as claimed. */
const STAGGER = 0.04;

/** The list of a pass's levels. Only visible rows have nodes. */
export class PassLevelList extends ChildView {
  private readonly parts = this.needs({ light: Node });
  readonly shownProgress: ShownProgress = { level: 1, progress: 0 };
  private litRow = { level: 0, y: Number.NaN };
  private readonly rows = new RowViews(this, () => new PassLevelRow(this.pass, this.actions));

  constructor(
    private readonly pass: PassCard,
    private readonly isBottomUp: boolean,
    private readonly actions: RowActions,
  ) {
    super();
  }

  private get list(): ListView {
    return this.node.component(ListView);
  }

  protected override onInit(): void {
    this.list.setItemRenderEvent((node, place) =>
      this.rows.viewFor(node).showLevel(this.flipIfBottomUp(place), this.shownProgress),
    );
  }

  /**
   * Redraws the list as if the player were at `level` and `progress`. By default, these come from
   * the record.
   */
  refresh(level = this.pass.level, progress = this.pass.passCardDisplayData.progress): void {
    Object.assign(this.shownProgress, { level, progress });
    this.list.numItems = this.pass.levels.shownRowCount(this.pass.level);
    this.moveHighlight(level);
  }

  /**
   * Moves the highlight to the row of the player's level. If the player has just reached this
   * level, the highlight glides there.
   */
  private moveHighlight(level: number): void {
    const { light } = this.parts;
    const y = this.yOfLevel(level);
    if (y === this.litRow.y) return;
    const isNew = level > this.litRow.level && light.wasVisibleLastFrame;
    this.litRow = { level, y };
    tweens.stopAllOf(light);
    if (isNew) tween(light).to(0.2, { y }, { easing: 'sineInOut' }).start();
    else light.y = y;
  }

  showProgress(progress: number): void {
    this.shownProgress.progress = progress;
    for (const row of this.rows.values()) row.fillProgressBar(this.shownProgress);
  }

  scrollToLevel(level: number, seconds = 0): void {
    this.list.scrollToIndex(this.flipIfBottomUp(level - 1), seconds, 'center');
  }

  visibleRowOfLevel(level: number): PassLevelRow | undefined {
    const node = this.list.visibleItems.get(this.flipIfBottomUp(level - 1));
    return node && this.rows.viewFor(node);
  }

  playClaim(cells: readonly Cell[]): void {
    const seen = cells.flatMap(
      ({ index, track }) => this.visibleRowOfLevel(index + 1)?.cells[track] ?? [],
    );
    for (const [place, cell] of seen.entries()) cell.playClaim(place * STAGGER);
  }

  /** The node that scrolls with the rows. */
  get content(): Node {
    return this.node.component(ScrollView).content ?? this.node;
  }

  /**
   * Returns the y position of the middle of a level's row in `content`. `level` can lie between two
   * levels.
   */
  yOfLevel(level: number): number {
    const { height, anchorY } = this.content;
    return height * (1 - anchorY - (this.flipIfBottomUp(level - 1) + 0.5) / this.list.numItems);
  }

  /** Converts the index of a level to that of its row in the list, or back. */
  private flipIfBottomUp(index: number): number {
    return this.isBottomUp ? this.list.numItems - 1 - index : index;
  }
}
