import { Atlas, Sprite } from '../../../engine';
import { TaskBottom } from '../../../tasks/cards/task-bottom';

/** The card of a guest of the kitchen: a tiled serving hatch. */
export class ChefTaskBottom extends TaskBottom {
  private readonly hatch = this.needs({ wall: Sprite, board_textures: Atlas });

  protected override updateBottomBg(isReady: boolean): void {
    super.updateBottomBg(isReady);
    const { wall, board_textures } = this.hatch;
    wall.frame = board_textures.frame(isReady ? 'chef_complete_bg' : 'chef_normal_bg');
  }
}
