import { EventName } from '../core/event-name';
import { fadeInNewContent, Node, type Point, Prefab, stage, tween } from '../engine';
import { BaseView } from '../ui';
import { positionClearOfButtons } from '../ui/main/side-columns';
import type { BaseRoomViewController } from './base-room-view-controller';
import { showPlaceholderRoom } from './late-room';
import type { RoomResourceLoader } from './model/room-resource-loader';
import { Room } from './room';
import { RoomBuildShortcutButton } from './room-build-shortcut-button';

/**
 * Size of a shortcut button. The position of the button's node is the tip at its lower edge, not
 * its middle.
 */
const SHORTCUT_SIZE = { width: 132, height: 90 };

const MAX_GROUPS = 5;

/**
 * Shows the room that the player is building. Over each group of objects is a shortcut button: a
 * price tag that builds the next object.
 */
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
  /** The node that the view has zoomed in on, and how much larger the room is meanwhile. */
  private focus: { readonly node: Node; readonly scale: number } | null = null;

  protected override onInit(): void {
    const { room } = this.viewController;
    for (let index = 0; index < MAX_GROUPS; index++) {
      const button = new RoomBuildShortcutButton(
        room,
        ({ id }, from) => void this.viewController.buyByShortcut(id, from),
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
    // The drawer has a switch that turns the shortcut buttons on and off.
    this.addEventListener(EventName.DRAWER_VIEW_CLOSE, this.refreshShortcutButtons);
  }

  protected override onOpen(): void {
    void this.viewController.showCurrentRoom();
  }

  protected override onDestroy(): void {
    this.viewController.destroyRoom();
  }

  // ---- the room ----

  getRoom(): Room | null {
    return this.shown;
  }

  /** Shows a room and removes the previous one. */
  setRoom(prefab: Prefab, loader: RoomResourceLoader): Room {
    this.removeRoom();
    const room = new Room(prefab, loader, () => {
      this.recentreFocusedNode();
      this.layOutShortcutButtons();
    });
    this.shown = room;
    this.parts.room_container.addChild(room.node);
    fadeInNewContent(room.node);
    this.layOutShortcutButtons();
    return room;
  }

  removeRoom(): void {
    this.shown?.node.destroy();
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
    return this.shown?.groupWorldPositionOf(objectId) ?? stage.middle;
  }

  // ---- shortcut buttons ----

  /** Returns the screen position of the tip at the lower edge of an object's shortcut button. */
  getShortcutPosition(objectId: string): Point | undefined {
    return this.buttonOf(objectId)?.node.worldPosition;
  }

  hideShortcutButton(objectId: string): void {
    this.buttonOf(objectId)?.addReasonToHide(objectId);
  }
  /**
   * Undoes `hideShortcutButton`. The button stays hidden if `hideAllShortcutButtons` has also
   * hidden it.
   */
  showShortcutButton(objectId: string): void {
    this.buttonOf(objectId)?.removeReasonToHide(objectId);
  }
  hideAllShortcutButtons(): void {
    for (const button of this.buttons) button.addReasonToHide('all');
  }
  /** Undoes `hideAllShortcutButtons`. Buttons that were also hidden one by one stay hidden. */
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
    const { upgradeLines } = this.viewController.room;
    for (const [index, button] of this.buttons.entries()) {
      const group = this.shown?.objects[index];
      const line = upgradeLines.find((objects) =>
        objects.every(({ id }) => group?.containObjectId(id)),
      );
      const point = group && positionClearOfButtons(group.anchorWorldPosition, SHORTCUT_SIZE);
      if (point && line) button.attachToGroup(line, this.parts.btns.toLocal(point));
      else button.clean();
    }
  }

  // ---- zooming in on a part of the room ----

  /**
   * Zooms in on a node of the room and moves it to the middle of the screen. `scale` is the size of
   * the room afterwards; 1 shows the whole room.
   */
  async focusNode(node: Node, scale: number, duration: number): Promise<void> {
    const room = this.shown;
    if (!room) return;
    this.focus = { node, scale };
    const goal = { scale, ...room.positionToCentre(node, scale) };
    await tween(room.node).to(duration, goal, { easing: 'sineInOut' }).start().done;
    this.recentreFocusedNode();
  }

  /**
   * Moves the room so that the focused node stays in the middle, because the size of the screen may
   * have changed.
   */
  private recentreFocusedNode(): void {
    const { focus, shown } = this;
    if (!focus || !shown) return;
    Object.assign(shown.node, shown.positionToCentre(focus.node, focus.scale));
  }

  async defocus(duration: number): Promise<void> {
    const room = this.shown?.node;
    if (!room) return;
    this.focus = null;
    await tween(room).to(duration, { scale: 1, x: 0, y: 0 }, { easing: 'sineInOut' }).start().done;
    // If the size of the screen changed during the motion, the shortcut buttons have to move.
    if (this.isValid()) this.layOutShortcutButtons();
  }
}
