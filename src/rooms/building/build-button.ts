import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { Label } from '../../engine';
import type { UpResModel } from '../../player/resource-change';
import { ResourceType } from '../../player/resource-type';
import { JumpAnimation } from '../../tasks/jump-animation';
import { ChildView, RedDotManager, RedDotType } from '../../ui';
import { MainViewController } from '../../ui/main/main-view-controller';
import { shortNumber } from '../../ui/status/counter-faces';
import { counterChanged } from '../../ui/status/ports';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { moduleChanged } from '../../ui/tabs/ports';
import { RoomInfoProvider } from '../model/room-info-provider';

/** Seconds until the button that leads to the board plays its heartbeat animation again. */
const INVITE_INTERVAL = 3.2;

/**
 * The button next to the room that shows the player's stars and opens the list of what they can
 * build.
 */
export class BuildButton extends ChildView {
  private readonly parts = this.needs({ note_label: Label });

  constructor(
    private readonly open: () => void,
    /**
     * Called when the player can build something or go to the next room, so that the list of what
     * can be built loads before it is needed.
     */
    private readonly prepare: () => void,
  ) {
    super();
  }

  protected override onInit(): void {
    this.addClickEventListener(this.node, this.open);
    this.addEventListener(EventName.UP_RES, (change?: UpResModel) => {
      const type = change?.resourceType;
      if (type === ResourceType.Star || type === ResourceType.CupStar) this.update();
    });
    this.scope.add(counterChanged, () => this.refreshStarCount());
    this.addEventListener(EventName.UNLOCK_NEW_ROOM_OBJECT, this.update);
    this.scope.add(moduleChanged, () => this.update());
    // A player who can't build anything is invited to the board, where stars are earned.
    this.loopCall(INVITE_INTERVAL, INVITE_INTERVAL, () => {
      if (!this.isActive() || this.canBuildOrMoveOn) return;
      Entry.require(MainViewController).playBoardEntryHeartbeatAnimation();
    });
  }

  private get canBuildOrMoveOn(): boolean {
    return RoomInfoProvider.currentRoom?.canBuildOrMoveOn ?? false;
  }

  /** Refreshes the button, and also the red dot on the room's tab. */
  update(): void {
    this.refreshStarCount();
    if (this.canBuildOrMoveOn) {
      this.jumpAnimation.play();
      this.prepare();
    } else {
      this.jumpAnimation.stop();
    }
    RedDotManager.sendRedDotRefresh([RedDotType.CanUnlockRoomObject]);
  }

  /**
   * Shows the number that the status bar shows. Stars from a chest are counted there only when they
   * have flown out of it.
   */
  private refreshStarCount(): void {
    const room = RoomInfoProvider.currentRoom;
    const amount = room ? Entry.require(StatusBarViewController).shownAmount(room.buildStar) : 0;
    this.parts.note_label.string = shortNumber(amount, 5);
  }

  /** The icon jumps instead of the button, because a finger must be able to hit the button. */
  private get jumpAnimation(): JumpAnimation {
    const icon = this.node.child('icon');
    let jump = icon.getComponent(JumpAnimation);
    if (!jump) {
      jump = icon.addComponent(JumpAnimation);
      jump.rememberPosition();
    }
    return jump;
  }
}
