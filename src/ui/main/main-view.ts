import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { Atlas, Node, type Point, Prefab, registered, stage } from '../../engine';
import { BaseView } from '../base-view';
import { DrawerView } from '../drawer/drawer-view';
import { PLButton } from '../pl-button';
import { vibration } from '../settings/vibration';
import { MoveOutOfScreenAnimation } from '../status/move-out-of-screen-animation';
import { TabBarManager } from '../tabs/tab-bar-manager';
import { EntranceList } from './entrance-button';
import { sortEntrances } from './entrances';
import type { MainViewController } from './main-view-controller';
import { type BuildButtonPart, mainPorts } from './ports';

/** When other entrances may be open than before. */
const entranceEvents = [
  EventName.UPDATE_BUTTONS,
  EventName.UP_LEVEL,
  EventName.ACTIVITY_OPEN_STATUS_CHANGE,
  EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
  EventName.HOT_SALE_UPDATE,
];

/** The buttons over the room. */
@registered('MainView')
export class MainView extends BaseView {
  declare viewController: MainViewController;

  private readonly parts = this.needs({
    world_mask: Node,
    tour_btn: PLButton,
    build_btn: Node,
    build_btn_container: Node,
    record_btn: PLButton,
    record_off: Node,
    left_btn_list: Node,
    right_btn_list: Node,
    drawer_view: Node,
    entrance_button: Prefab,
    common: Atlas,
  });
  readonly drawer = new DrawerView();
  private buildButton: BuildButtonPart | null = null;
  private lists: Record<'left' | 'right', EntranceList> | null = null;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/main';
  }

  protected override onInit(): void {
    const { parts } = this;
    parts.world_mask.active = mainPorts.isRookieGuideDue();
    parts.tour_btn.onTouchEnd = () => {
      vibration.play();
      mainPorts.openChapterMap?.();
    };
    this.addClickEventListenerByName('drawer_btn', () => {
      vibration.play();
      this.drawer.toggle();
    });
    parts.record_btn.node.active = mainPorts.recorder !== null;
    parts.record_btn.onTouchEnd = () => this.toggleRecord();

    this.buildButton = mainPorts.createBuildButton();
    parts.build_btn_container.active = this.buildButton !== null;
    if (this.buildButton) this.addChildView(this.buildButton).bindNode(parts.build_btn);

    const list = (node: Node) => new EntranceList(node, parts.entrance_button, parts.common);
    this.lists = { left: list(parts.left_btn_list), right: list(parts.right_btn_list) };
    this.addChildView(this.drawer).bindNode(parts.drawer_view);
    this.drawer.entrances = this.addChildView(list(this.drawer.grid));
    for (const each of Object.values(this.lists)) this.addChildView(each);

    for (const event of entranceEvents) this.addEventListener(event, this.refresh);
    this.loopCall(1, 1, () => {
      for (const each of Object.values(this.lists ?? {})) each.tick();
    });
  }

  protected override onOpen(): void {
    this.refresh();
    this.updateBuildButton();
  }

  /** All that depends on the module, the level and the events. */
  refresh(): void {
    const { left, right, rest } = sortEntrances();
    this.lists?.left.show(left);
    this.lists?.right.show(right);
    this.drawer.entrances?.show(rest);
    this.drawer.updateButtonVisible();
    this.refreshChapterEntrance();
  }

  refreshChapterEntrance(): void {
    const isMain = Entry.require(TabBarManager).isInMainModule;
    this.parts.tour_btn.node.active = isMain && mainPorts.openChapterMap !== null;
  }

  updateBuildButton(): void {
    this.buildButton?.update();
  }

  hideWorldMask(): void {
    this.parts.world_mask.active = false;
  }

  // ---- off the screen and back ----

  hideUI(animating = false): void {
    const { tour_btn, build_btn_container, record_btn } = this.parts;
    this.drawer.hideView();
    this.send(-1, animating, tour_btn.node);
    this.send(1, animating, build_btn_container, record_btn.node);
    this.hideGiftPackLayer(animating);
  }

  hideGiftPackLayer(animating = false): void {
    this.send(-1, animating, this.parts.left_btn_list);
    this.send(1, animating, this.parts.right_btn_list);
  }

  showUI(animating = false): void {
    const { tour_btn, build_btn_container, record_btn, left_btn_list, right_btn_list } = this.parts;
    for (const node of [
      tour_btn.node,
      build_btn_container,
      record_btn.node,
      left_btn_list,
      right_btn_list,
    ]) {
      node.component(MoveOutOfScreenAnimation).moveBack(animating);
    }
  }

  private send(side: -1 | 1, animating: boolean, ...nodes: readonly Node[]): void {
    for (const node of nodes) {
      const destination = () => ({ x: side * (stage.size.width / 2 + 100), y: node.y });
      node.component(MoveOutOfScreenAnimation).moveTo({ destination, animating });
    }
  }

  // ---- for others ----

  buildEntryWorldPosition(): Point {
    return this.parts.build_btn.worldPosition;
  }

  private toggleRecord(): void {
    const { viewController } = this;
    const isRecording = !viewController.isRecording;
    this.parts.record_off.active = isRecording;
    if (isRecording) viewController.startRecord();
    else void viewController.stopRecord();
  }
}
