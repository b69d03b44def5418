import { EventName } from '../core/event-name';
import { comeUp, Node, type Point, Prefab, stage, tween } from '../engine';
import { BaseView } from '../ui';
import { keepInSight } from '../ui/main/side-columns';
import type { BaseRoomViewController } from './base-room-view-controller';
import { showPlaceholderRoom } from './late-room';
import type { RoomResourceLoader } from './model/room-resource-loader';
import { Room } from './room';
import { RoomBuildShortcutButton } from './room-build-shortcut-button';

/** Of a shortcut button, which stands on its tip. */
const SHORTCUT_SIZE = { width: 132, height: 90 };

const MAX_GROUPS = 5;

/** The room that is being built, with a shortcut button over each object group. */
export abstract class BaseRoomView extends BaseView {
  declare viewController: BaseRoomViewController;

  private readonly parts = this.needs({
    room_container: Node,
    late: Node,
    btns: Node,
    build_shortcut_button: Prefab,
  });
  private readonly buttons: RoomBuildShortcutButton[] = [];
  private shown: Room | null = null;
  private hidePlaceholderRoom: (() => void) | null = null;
  /** What the player looks closer at. */
  private focus: { readonly node: Node; readonly scale: number } | null = null;

  protected override onInit(): void {
    const { room } = this.viewController;
    for (let index = 0; index < MAX_GROUPS; index++) {
      const button = new RoomBuildShortcutButton(
        room,
        ({ id }, from) => void this.viewController.buildByShortcut(id, from),
      );
      const node = this.parts.build_shortcut_button.instantiate();
      node.active = false;
      this.parts.btns.addChild(node);
      this.addChildView(button).bindNode(node);
      this.buttons.push(button);
    }
    this.parts.room_container.on('touch-end', (touch) => {
      const group = this.shown?.hopTouchedFurniture(touch);
      if (group) this.buttonOf(group.objectIds[0] ?? '')?.shakePrice();
    });
    // The player may have switched the buttons on or off.
    this.addEventListener(EventName.DRAWER_VIEW_CLOSE, this.refreshShortcutButtons);
  }

  protected override onOpen(): void {
    void this.viewController.showWholeRoom();
  }

  protected override onDestroy(): void {
    this.viewController.destroyRoom();
  }

  // ---- the room ----

  getRoom(): Room | null {
    return this.shown;
  }

  /** Replaces whatever the page showed before. */
  setRoom(prefab: Prefab, loader: RoomResourceLoader): Room {
    this.removeRoom();
    const room = new Room(prefab, loader, () => {
      this.restoreFocus();
      this.layOutShortcutButtons();
    });
    this.shown = room;
    this.parts.room_container.addChild(room.node);
    comeUp(room.node);
    this.layOutShortcutButtons();
    return room;
  }

  removeRoom(): void {
    this.shown?.destroy();
    this.shown = null;
    this.focus = null;
    this.hidePlaceholderRoom?.();
    this.hidePlaceholderRoom = null;
    if (this.isValid()) for (const button of this.buttons) button.clean();
  }

  showPlaceholderRoom(): void {
    this.hidePlaceholderRoom ??= showPlaceholderRoom(this.parts.late);
  }

  getRoomObjectAnchorPosition(objectId: string): Point {
    return this.shown?.anchorOf(objectId) ?? stage.middle;
  }

  // ---- shortcut buttons ----

  /** Where the tip of an object's shortcut button stands, in the world. */
  getShortcutPosition(objectId: string): Point | undefined {
    return this.buttonOf(objectId)?.node.worldPosition;
  }

  hideShortcutButton(objectId: string): void {
    this.buttonOf(objectId)?.addReasonToHide(objectId);
  }
  showShortcutButton(objectId: string): void {
    this.buttonOf(objectId)?.removeReasonToHide(objectId);
  }
  hideAllShortcutButtons(): void {
    for (const button of this.buttons) button.addReasonToHide('all');
  }
  showAllShortcutButtons(): void {
    for (const button of this.buttons) button.removeReasonToHide('all');
  }
  refreshShortcutButtons(): void {
    for (const button of this.buttons) button.refresh();
  }

  private buttonOf(objectId: string): RoomBuildShortcutButton | undefined {
    return this.buttons.find((button) => button.containObjectId(objectId));
  }

  private layOutShortcutButtons(): void {
    const { lines } = this.viewController.room;
    for (const [index, button] of this.buttons.entries()) {
      const group = this.shown?.objects[index];
      const line = lines.find((objects) => objects.every(({ id }) => group?.containObjectId(id)));
      const point = group && keepInSight(group.anchorWorldPosition, SHORTCUT_SIZE);
      if (point && line) button.attachToGroup(line, this.parts.btns.toLocal(point));
      else button.clean();
    }
  }

  // ---- looking closer ----

  /** Brings a node of the room into the middle of the screen; `scale` is how much larger it is then. */
  async focusNode(node: Node, scale: number, duration: number): Promise<void> {
    const room = this.shown;
    if (!room) return;
    this.focus = { node, scale };
    const goal = { scale, ...room.positionToCentre(node, scale) };
    await tween(room.node).to(duration, goal, { easing: 'sineInOut' }).start().done;
    this.restoreFocus();
  }

  /** Also on a screen that has changed. */
  private restoreFocus(): void {
    const { focus, shown } = this;
    if (!focus || !shown) return;
    Object.assign(shown.node, shown.positionToCentre(focus.node, focus.scale));
  }

  async defocus(duration: number): Promise<void> {
    const room = this.shown?.node;
    if (!room) return;
    this.focus = null;
    await tween(room).to(duration, { scale: 1, x: 0, y: 0 }, { easing: 'sineInOut' }).start().done;
    // The screen may have changed meanwhile, and the prices with it.
    if (this.isValid()) this.layOutShortcutButtons();
  }
}
