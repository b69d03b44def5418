import { Node, Prefab, registered } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { BaseView } from '../../ui';
import { MainBpAchieveTaskItem } from './main-bp-achieve-task-item';

const MAX_ICONS = 3;
const STEP = 172;

const iconX = (place: number): number => -(place + 0.5) * STEP;

/**
 * Shows the tasks that have just made progress, as a row of icons that starts at the right edge.
 * The window closes when no icon is left.
 */
@registered('MainBpAchieveTaskView')
export class MainBpAchieveTaskView extends BaseView<pbMsg.BpTaskData> {
  private readonly parts = this.needs({ line: Node, item: Prefab });
  /**
   * The icons in use come first, beginning with the oldest. There is one more icon than the row has
   * places, because the oldest may still fade out while the newest appears.
   */
  private items: MainBpAchieveTaskItem[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-passCard/mainLineBp';
  }

  protected override onInit(): void {
    this.items = Array.from({ length: MAX_ICONS + 1 }, () => {
      const node = this.parts.item.instantiate();
      this.parts.line.addChild(node);
      const item = new MainBpAchieveTaskItem(() => this.closeGapsOrWindow());
      this.addChildView(item).bindNode(node).hideAtOnce();
      return item;
    });
  }

  protected override onOpen(entry: pbMsg.BpTaskData): void {
    this.popUpTaskProgress(entry);
  }

  protected override onClose(): void {
    for (const item of this.items) item.hideAtOnce();
  }

  popUpTaskProgress(entry: pbMsg.BpTaskData): void {
    const item = this.items.find((one) => one.entry === entry) ?? this.popInEmptyItem();
    item?.setData(entry);
    item?.showForAWhile();
  }

  /**
   * Shows an icon in the next free place. If all places are taken, first removes the oldest icon.
   */
  private popInEmptyItem(): MainBpAchieveTaskItem | undefined {
    if (this.items[MAX_ICONS - 1]?.entry) {
      this.items[0]?.fadeOut();
      this.closeGaps();
    }
    const place = this.items.findIndex(({ entry }) => !entry);
    const free = this.items.splice(place);
    const item = free.find((one) => !one.isActive()) ?? free[0];
    this.items.push(...free.sort((a, b) => Number(b === item) - Number(a === item)));
    item?.popInAt(iconX(place));
    return item;
  }

  private closeGapsOrWindow(): void {
    this.closeGaps();
    if (!this.items[0]?.entry) this.close();
  }

  private closeGaps(): void {
    this.items.sort((a, b) => Number(!a.entry) - Number(!b.entry));
    for (const [place, item] of this.items.entries()) if (item.entry) item.slideTo(iconX(place));
  }
}
