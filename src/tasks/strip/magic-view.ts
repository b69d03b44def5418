import { curBoardViewController } from '../../board/view/screens/current-board';
import { Entry } from '../../core/entry';
import { ResourceType } from '../../player/resource-type';
import { PLButton, RedDotManager, RedDotType } from '../../ui';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { JumpAnimation } from '../jump-animation';
import { taskPorts } from '../ports';
import { StripView } from './strip-view';

/** The shortcut from the board to building, shown while something can be built. */
export class MagicView extends StripView {
  override readonly reservedRow = 'upper';
  private readonly parts = this.needs({ icon_build: JumpAnimation });

  /** It jumps while it is the best next step. */
  set isNext(value: boolean) {
    if (value) this.parts.icon_build.play();
    else this.parts.icon_build.stop();
  }

  protected override onInit(): void {
    this.parts.icon_build.rememberPosition();
    this.node.component(PLButton).onTouchEnd = () => {
      if (this.canShow()) curBoardViewController()?.jumpToBuild();
    };
  }

  override canShow(): boolean {
    // Stars of a card that is still to be turned over would tell which it is.
    const bar = Entry.getController(StatusBarViewController);
    const isEarly = !this.isPlaced && bar?.isOnItsWay(ResourceType.Star);
    return !isEarly && taskPorts.canBuild(this.boardType);
  }

  override updateView(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.CanUnlockRoomObject]);
  }
}
