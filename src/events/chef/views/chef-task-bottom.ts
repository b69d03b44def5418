import { Sprite } from '../../../engine';
import { TaskBottom } from '../../../tasks/order-cards/task-bottom';

/** An order card of the kitchen, drawn as a serving hatch. */
export class ChefTaskBottom extends TaskBottom {
  private readonly hatch = this.needs({
    wall: Sprite,
    chef_normal_bg: Sprite,
    chef_complete_bg: Sprite,
  });

  protected override updateBottomBg(isReady: boolean): void {
    super.updateBottomBg(isReady);
    const { wall, chef_normal_bg, chef_complete_bg } = this.hatch;
    wall.frame = (isReady ? chef_complete_bg : chef_normal_bg).frame;
  }
}
