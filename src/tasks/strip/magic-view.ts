import { curBoardViewController } from '../../board/view/screens/current-board';
import { PLButton, RedDotManager, RedDotType } from '../../ui';
import { JumpAnimation } from '../jump-animation';
import { taskPorts } from '../ports';
import { StripView } from './strip-view';

/** The shortcut from the board to building, shown while something can be built. */
export class MagicView extends StripView {
  override readonly ownRow = 'upper';
  private readonly parts = this.needs({ icon_build: JumpAnimation });

  /** It jumps while it is the best next step. */
  set isNext(value: boolean) {
    if (value) this.parts.icon_build.play();
    else this.parts.icon_build.stop();
  }

  protected override onInit(): void {
    this.parts.icon_build.record();
    this.node.component(PLButton).onTouchEnd = () => {
      if (this.canShow()) curBoardViewController()?.jumpToBuild();
    };
  }

  override canShow(): boolean {
    return taskPorts.canBuild(this.boardType);
  }

  override updateView(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.CanUnlockRoomObject]);
  }
}
