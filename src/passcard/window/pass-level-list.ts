import { ListView, Node, ScrollView, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';
import { RowViews } from '../../ui/row-views';
import type { PassCard } from '../model/pass-card';
import type { Cell } from '../model/pass-record';
import { PassLevelRow, type RowActions, type ShownProgress } from './pass-level-row';

/** Seconds between two cells that are ticked off together. */
const STAGGER = 0.04;

/** The levels of a pass. Only the rows in sight exist. */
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
      this.rows.on(node).showLevel(this.flipIfBottomUp(place), this.shownProgress),
    );
  }

  /** With the player at this place; at that of the record when none is given. */
  refresh(level = this.pass.level, progress = this.pass.passCardDisplayData.progress): void {
    Object.assign(this.shownProgress, { level, progress });
    this.list.numItems = this.pass.levels.rowCountAt(this.pass.level);
    this.moveLight(level);
  }

  /** Onto the player's row. It glides to a new one. */
  private moveLight(level: number): void {
    const { light } = this.parts;
    const y = this.yOfLevel(level);
    if (y === this.litRow.y) return;
    const isNew = level > this.litRow.level && light.isSeen;
    this.litRow = { level, y };
    tweens.stopAllOf(light);
    if (isNew) tween(light).to(0.2, { y }, { easing: 'sineInOut' }).start();
    else light.y = y;
  }

  showProgress(progress: number): void {
    this.shownProgress.progress = progress;
    for (const row of this.rows.values()) row.showProgress(this.shownProgress);
  }

  scrollToLevel(level: number, seconds = 0): void {
    this.list.scrollToIndex(this.flipIfBottomUp(level - 1), seconds, 'center');
  }

  /** Undefined while it is out of sight. */
  rowAt(level: number): PassLevelRow | undefined {
    const node = this.list.items.get(this.flipIfBottomUp(level - 1));
    return node && this.rows.on(node);
  }

  playClaim(cells: readonly Cell[]): void {
    const seen = cells.flatMap(({ index, track }) => this.rowAt(index + 1)?.cells[track] ?? []);
    for (const [place, cell] of seen.entries()) cell.playClaim(place * STAGGER);
  }

  /** What scrolls with the rows. */
  get content(): Node {
    return this.node.component(ScrollView).content ?? this.node;
  }

  /** The middle of a level's row in `content`; also between two levels. */
  yOfLevel(level: number): number {
    const { height, anchorY } = this.content;
    return height * (1 - anchorY - (this.flipIfBottomUp(level - 1) + 0.5) / this.list.numItems);
  }

  /** From the index of a level to that of its row, and back. */
  private flipIfBottomUp(index: number): number {
    return this.isBottomUp ? this.list.numItems - 1 - index : index;
  }
}
