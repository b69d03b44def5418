import { GameModule } from '../../core/game-enum';
import { Component, type Frame, registered, Sprite } from '../../engine';
import { RoomInfoProvider } from '../model/room-info-provider';

/** The star icon next to a price. Rooms of a cup are paid for with cup stars. */
@registered('BuildStarIcon')
export class BuildStarIcon extends Component {
  star: Frame | null = null;
  cupStar: Frame | null = null;

  override onEnable(): void {
    const isInCup = RoomInfoProvider.currentGameModule === GameModule.Cup;
    this.node.component(Sprite).frame = isInCup ? this.cupStar : this.star;
  }
}
