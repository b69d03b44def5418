import { EventName } from '../../core/event-name';
import { Node, Prefab, type Rect, registered, timers } from '../../engine';
import type { UpResModel } from '../../player/resource-change';
import { BaseView } from '../../ui';
import { flyItemToBoardTab, flyStars } from '../flights';
import type { Purchase } from '../model/current-room';
import { BuildRoomObjectItemView } from './build-room-object-item-view';
import type { BuildRoomViewController } from './build-room-view-controller';
import { RoomProgressView } from './room-progress-view';

/** Seconds for which the player sees the changed list before it closes and shows the room. */
const GLANCE = 0.3;

/** The list of objects that can be built in the room on the screen. */
@registered('BuildRoomView')
export class BuildRoomView extends BaseView {
  declare viewController: BuildRoomViewController;

  private readonly parts = this.needs({
    rows: Node,
    room_progress: Node,
    reward_box_node: Node,
    build_room_item: Prefab,
    reward_box: Prefab,
  });
  private readonly items: BuildRoomObjectItemView[] = [];
  private progress!: RoomProgressView;
  /**
   * Whether the player has bought an object since the list opened. The list then closes and sells
   * nothing more, because its prices are out of date.
   */
  private hasSold = false;
  private isFullyOpen = false;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/buildroom';
  }

  protected override onInit(): void {
    const { room_progress, reward_box_node, reward_box } = this.parts;
    this.progress = this.addChildView(new RoomProgressView(reward_box_node, reward_box));
    this.progress.bindNode(room_progress);
    this.addEventListener(EventName.UP_RES, (change?: UpResModel) => {
      const isStar = change?.resourceType === this.viewController.room?.buildStar;
      // Only earned stars refresh the rows. Spent ones don't, because the flying stars show the
      // payment.
      if (isStar && (change?.addValue ?? 0) > 0) this.refreshItemView();
    });
  }

  protected override onOpen(): void {
    const { room } = this.viewController;
    if (!room) return;
    const { upgradeLines } = room;
    this.hasSold = false;
    for (const [index, line] of upgradeLines.entries())
      this.getOrCreateRow(index).setData(room, line);
    for (const [index, item] of this.items.entries())
      item.node.active = index < upgradeLines.length;
    this.progress.refresh(room);
  }

  protected override onOpenAnimationComplete(): void {
    this.isFullyOpen = true;
    this.progress.showBoxes();
  }

  protected override onClose(): void {
    this.isFullyOpen = false;
  }

  protected override onDestroy(): void {
    this.viewController.releaseRoomBuildIconAtlas();
  }

  /** Refreshes all rows of the list. */
  refreshItemView(): void {
    for (const item of this.items) if (item.node.active) item.refreshView();
  }

  /**
   * Returns the rectangle of the build button, for a lesson. Null while the list slides in, because
   * the lesson's highlight and hand would have to follow the moving button.
   */
  buildButtonShape(): Rect | null {
    return (this.isFullyOpen && this.guidedRow?.buildButtonShape) || null;
  }

  /** Buys the object that the guide points at. Returns whether it was bought. */
  async execute(): Promise<boolean> {
    const row = this.guidedRow;
    return row ? this.buildAndClose(row) : false;
  }

  private get guidedRow(): BuildRoomObjectItemView | undefined {
    return this.items.find((row) => row.node.active && row.canBuild) ?? this.items[0];
  }

  private buildOrExplain(row: BuildRoomObjectItemView): void {
    if (this.hasSold) return;
    if (row.canBuild) void this.buildAndClose(row);
    else row.explainMissingStars();
  }

  /** Returns whether the object in this row was bought. */
  private async buildAndClose(row: BuildRoomObjectItemView): Promise<boolean> {
    const { objectToBuild, canBuild } = row;
    if (this.hasSold || !objectToBuild || !canBuild) return false;
    this.hasSold = true;
    return this.viewController.buildRoomObject(objectToBuild.id, (purchase) =>
      this.showPaymentAndClose(purchase, row),
    );
  }

  private getOrCreateRow(index: number): BuildRoomObjectItemView {
    const present = this.items[index];
    if (present) return present;
    const item = new BuildRoomObjectItemView(
      (row) => this.buildOrExplain(row),
      (name) => this.viewController.retrieveRoomObjectBuildIcon(name),
    );
    const node = this.parts.build_room_item.instantiate();
    this.parts.rows.addChild(node);
    this.addChildView(item).bindNode(node);
    this.items[index] = item;
    return item;
  }

  /**
   * Shows a payment that was already made and saved: stars fly to the row, the progress bar grows,
   * and the list closes to show the room.
   */
  private async showPaymentAndClose(
    { object, rewardItemId }: Purchase,
    row: BuildRoomObjectItemView,
  ) {
    const { room } = this.viewController;
    if (!room) return;
    this.progress.animateProgress(room);
    row.animateProgress();
    await flyStars(room.buildStar, object.unlockMagicnum, row.buildButtonWorldPosition);
    if (!this.isValid()) return;
    row.lightNewestStar();
    if (rewardItemId) void flyItemToBoardTab(rewardItemId, this.progress.removeEarnedBox(room));
    await timers.sleep(GLANCE);
    // If the player has closed the list and opened it again meanwhile, `hasSold` is false, and the
    // list stays open.
    if (this.hasSold) this.viewController.hideView();
    await this.viewController.untilClosed();
  }
}
