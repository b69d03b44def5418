import type { BoardType } from '../board/model/game-board-define';
import { ChildView, PLButton, RedDotManager, RedDotType } from '../ui';
import { JumpAnimation } from './jump-animation';
import { taskPorts } from './ports';

/** The way from the board to building, there while something can be built. */
export class MagicView extends ChildView {
  private readonly parts = this.needs({ icon_build: JumpAnimation });

  constructor(private readonly boardType: BoardType) {
    super();
  }

  get canBuild(): boolean {
    return taskPorts.canBuild(this.boardType);
  }

  /** It jumps while it is the best thing to do. */
  set isNext(value: boolean) {
    if (value) this.parts.icon_build.play();
    else this.parts.icon_build.stop();
  }

  protected override onInit(): void {
    this.parts.icon_build.record();
    this.node.component(PLButton).onTouchEnd = () => {
      if (this.canBuild) taskPorts.jumpToBuild(this.boardType);
    };
  }

  updateView(): void {
    this.node.active = this.canBuild;
    RedDotManager.sendRedDotRefresh([RedDotType.CanUnlockRoomObject]);
  }
}
