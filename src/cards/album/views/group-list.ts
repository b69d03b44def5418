import { EventName } from '../../../core/event-name';
import { Prefab, type Tween, tween } from '../../../engine';
import { ChildView, PLTableView } from '../../../ui';
import { createTableFiller } from '../../../ui/row-table';
import type { CardGroupData } from '../../model/card-group-data';
import { GroupTile } from './group-tile';

const COLUMNS = 3;
const ROW_HEIGHT = 320;
/** Seconds that tiles take to turn away. */
const TURN_SECONDS = 0.08;

/** The groups of an album, three in a row. Bind it to the root node of its view. */
export class GroupList extends ChildView {
  private readonly parts = this.needs({ group_table_view: PLTableView, card_group_cell: Prefab });
  private readonly tiles: GroupTile[] = [];
  private groups: readonly CardGroupData[] = [];
  private showRows!: (rows: readonly CardGroupData[][]) => void;
  private flip: { readonly motion: Tween; readonly show: () => void } | null = null;

  constructor(private readonly isHistory = false) {
    super();
  }

  protected override onInit(): void {
    const { group_table_view, card_group_cell } = this.parts;
    this.showRows = createTableFiller<CardGroupData[]>(
      group_table_view,
      card_group_cell,
      ROW_HEIGHT,
      (row) => {
        const tiles = row.children.map((node) =>
          this.addChildView(new GroupTile(this.isHistory)).bindNode(node),
        );
        this.tiles.push(...tiles);
        return (groups) => {
          for (const [column, tile] of tiles.entries()) tile.setData(groups[column], this.groups);
        };
      },
    );
    this.addEventListener(EventName.CARD_VIEW_UPDATE, () => {
      for (const tile of this.tiles) if (tile.isActive()) tile.setData(tile.group, this.groups);
    });
  }

  showGroups(groups: readonly CardGroupData[]): void {
    this.groups = groups;
    const rows = Array.from({ length: Math.ceil(groups.length / COLUMNS) }, (_, row) =>
      groups.slice(row * COLUMNS, (row + 1) * COLUMNS),
    );
    this.showRows(rows);
    this.parts.group_table_view.scrollToIndex(0);
  }

  /**
   * Turns the old tiles away, calls `show` to fill the list with other groups, and turns their
   * tiles up.
   */
  flipToNewGroups(show: () => void): void {
    this.flip?.motion.stop();
    for (const tile of this.tiles) tile.flipOut(TURN_SECONDS);
    const motion = tween(this.node)
      .delay(TURN_SECONDS)
      .call(() => this.finishFlip());
    this.flip = { motion: motion.start(), show };
  }

  /** Completes a running `flipToNewGroups` at once, for callers that need the new tiles now. */
  finishFlip(): void {
    const { flip } = this;
    if (!flip) return;
    this.flip = null;
    flip.motion.stop();
    for (const tile of this.tiles) tile.stopFlip();
    flip.show();
    this.flipIn();
  }

  flipIn(): void {
    for (const [index, { id }] of this.groups.entries()) this.tileOf(id)?.flipIn(index * 0.04);
  }

  /** Returns the tile that shows the group, or undefined while the group isn't visible. */
  tileOf(groupId: string): GroupTile | undefined {
    return this.tiles.find((tile) => tile.group?.id === groupId && tile.isActive());
  }

  scrollToGroup(groupId: string): void {
    const index = this.groups.findIndex(({ id }) => id === groupId);
    if (index >= 0) this.parts.group_table_view.scrollToIndex(Math.floor(index / COLUMNS), 0.3);
  }
}
