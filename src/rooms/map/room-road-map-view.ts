/*
 * Turns a chapter's list of room ids into a scrolling table of shops. Setting the list reloads the
 * table, which asks back through the data source methods for the number, height and content of its
 * cells. Scrolling and animations go the other way: a room id becomes an index in that same list,
 * and the index leads to a cell.
 */
import { Atlas, Prefab } from '../../engine';
import { ChildView, PLTableView, type TableViewCell, type TableViewDataSource } from '../../ui';
import { type RoadMap, RoadMapCell } from './road-map-cell';

const SHOP_HEIGHT = 480;

/** The page of a chapter on the map: its rooms as shops, one below the other. */
export class RoomRoadMapView extends ChildView implements TableViewDataSource {
  private readonly parts = this.needs({
    scroll_view: PLTableView,
    road_map_cell: Prefab,
    shops: Atlas,
    npcs: Atlas,
  });
  private roomIds: readonly string[] = [];

  constructor(private readonly map: RoadMap) {
    super();
  }

  get tableView(): PLTableView {
    return this.parts.scroll_view;
  }

  protected override onInit(): void {
    this.tableView.dataSource = this;
    this.tableView.init();
  }

  setRoomIds(roomIds: readonly string[]): void {
    this.roomIds = roomIds;
    this.tableView.reload();
  }

  scrollToRoom(roomId: string, seconds = 0): void {
    // A room of another chapter has index -1, which becomes 0, so the page scrolls to its first
    // shop.
    this.tableView.scrollToIndexCenter(Math.max(0, this.roomIds.indexOf(roomId)), seconds);
  }

  tableViewNumberOfCells(): number {
    return this.roomIds.length;
  }
  tableViewHeightForCellAtIndex(): number {
    return SHOP_HEIGHT;
  }
  tableViewCellAtIndexInLayer(table: PLTableView, index: number, layer: number): TableViewCell {
    const make = () =>
      new RoadMapCell(this.parts.road_map_cell.instantiate(), this.map, this.parts);
    const cell = table.dequeueReusableCellAt(index, layer, make);
    // A reused cell still shows its former room, so the room is set on every request.
    cell.show(this.roomIds[index] ?? '');
    return cell;
  }

  playEnterAnimation(): void {
    const cells = this.tableView.cellsAtLayer(0) as RoadMapCell[];
    // The order counts from 0 and delays each shop by 0.05 s more, so the third one starts after
    // 0.1 s.
    for (const [order, cell] of cells.entries()) cell.playEnterAnimation(order);
  }

  /** Resolves at once if the room isn't visible. */
  async playCellCompleteAnimation(roomId: string): Promise<void> {
    await this.visibleCellOf(roomId)?.playCompleteAnimation();
  }
  async playCellUnlockAnimation(roomId: string): Promise<void> {
    await this.visibleCellOf(roomId)?.playUnlockAnimation();
  }

  private visibleCellOf(roomId: string): RoadMapCell | null {
    return this.tableView.cellAtIndex(this.roomIds.indexOf(roomId)) as RoadMapCell | null;
  }
}
