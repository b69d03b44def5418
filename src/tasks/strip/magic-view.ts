import { curBoardViewController } from '../../board/view/screens/current-board';
import { Entry } from '../../core/entry';
import { ResourceType } from '../../player/resource-type';
import { PLButton, RedDotManager, RedDotType } from '../../ui';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import { JumpAnimation } from '../jump-animation';
import { taskPorts } from '../ports';
import { StripView } from './strip-view';

/**
 * The button that leads from the board to the room. It is shown while the player can build
 * something.
 */
export class MagicView extends StripView {
  override readonly reservedRow = 'upper';
  private readonly parts = this.needs({ icon_build: JumpAnimation });

  /** Lets the icon jump if building is the best next step. */
  set isBestNextStep(value: boolean) {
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
    // The record may already contain stars from a card that the player has yet to turn over. If the
    // button appeared now, it would reveal that card.
    const bar = Entry.getController(StatusBarViewController);
    const isEarly = !this.isPlaced && bar?.isOnItsWay(ResourceType.Star);
    return !isEarly && taskPorts.canBuild(this.boardType);
  }

  override updateView(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.CanUnlockRoomObject]);
  }
}
