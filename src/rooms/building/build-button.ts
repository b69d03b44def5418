import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { Label } from '../../engine';
import type { UpResModel } from '../../player/resource-change';
import { ResourceType } from '../../player/resource-type';
import { JumpAnimation } from '../../tasks/jump-animation';
import { ChildView, RedDotManager, RedDotType } from '../../ui';
import { MainViewController } from '../../ui/main/main-view-controller';
import { shortNumber } from '../../ui/status/counter-faces';
import { amountShown } from '../../ui/status/ports';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { moduleChanged } from '../../ui/tabs/ports';
import { RoomInfoProvider } from '../model/room-info-provider';

/** Seconds between two beats of the way to the board. */
const INVITE_INTERVAL = 3.2;

/** Beside the room: the player's stars, and the way to what they can build. */
export class BuildButton extends ChildView {
  private readonly parts = this.needs({ note_label: Label });

  constructor(
    private readonly open: () => void,
    /** Something can be built, so the list will be wanted soon. */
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
    this.scope.add(amountShown, () => this.showStars());
    this.addEventListener(EventName.UNLOCK_NEW_ROOM_OBJECT, this.update);
    this.scope.add(moduleChanged, () => this.update());
    // A player who can't build anything is invited to the board.
    this.loopCall(INVITE_INTERVAL, INVITE_INTERVAL, () => {
      if (!this.isActive() || this.hasNextStep) return;
      Entry.require(MainViewController).playBoardEntryHeartbeatAnimation();
    });
  }

  private get hasNextStep(): boolean {
    return RoomInfoProvider.currentRoom?.hasNextStep ?? false;
  }

  update(): void {
    this.showStars();
    if (this.hasNextStep) {
      this.jump.play();
      this.prepare();
    } else {
      this.jump.stop();
    }
    RedDotManager.sendRedDotRefresh([RedDotType.CanUnlockRoomObject]);
  }

  /** As many as in the status bar, which counts those in a chest once they have come out. */
  private showStars(): void {
    const room = RoomInfoProvider.currentRoom;
    const amount = room ? Entry.require(StatusBarViewController).shownAmount(room.buildStar) : 0;
    this.parts.note_label.string = shortNumber(amount, 5);
  }

  /** The tool jumps, not the button: a finger must hit it. */
  private get jump(): JumpAnimation {
    const icon = this.node.child('icon');
    let jump = icon.getComponent(JumpAnimation);
    if (!jump) {
      jump = icon.addComponent(JumpAnimation);
      jump.record();
    }
    return jump;
  }
}
