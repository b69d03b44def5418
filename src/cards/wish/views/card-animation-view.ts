import { AudioPath } from '../../../core/audio-path';
import { Node, registered, tween, uiSound } from '../../../engine';
import { BaseView } from '../../../ui';

const CURTAIN_SECONDS = 0.36;
/** How far each half of the curtain reaches over the middle. */
const OVERLAP = 30;

@registered('CardAnimationView')
export class CardAnimationView extends BaseView {
  private readonly parts = this.needs({ left: Node, right: Node });

  override viewPrefabDirectory(): string {
    return 'remote/-card/divination/curtain/prefab';
  }

  openCurtain(): Promise<void> {
    return this.moveCurtain(0, 1);
  }

  protected override onOpenAmination(): Promise<void> {
    uiSound.play(AudioPath.MASK_IN_AND_OUT);
    return this.moveCurtain(1, 0);
  }

  /**
   * Moves the curtain from one position to another: 0 is closed, and 1 is fully open. The cloth
   * becomes narrower as it opens.
   */
  private async moveCurtain(from: number, to: number): Promise<void> {
    const { left, right } = this.parts;
    const place = (share: number) => {
      const open = from + (to - from) * share;
      const half = this.node.width / 2 + OVERLAP;
      const scaleX = (half / left.width) * (1 - open / 2);
      const scaleY = this.node.height / left.height;
      left.setPosition(OVERLAP - open * half, 0).setScale(scaleX, scaleY);
      right.setPosition(-left.x, 0).setScale(-scaleX, scaleY);
    };
    place(0);
    await tween(this.node).animate(CURTAIN_SECONDS, place, { easing: 'sineInOut' }).start().done;
  }
}
