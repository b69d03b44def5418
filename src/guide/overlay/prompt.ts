import { GameUtils } from '../../core/game-utils';
import { i18nLabel } from '../../core/i18n-label';
import { fade, Node, stage, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';
import { boundingRect, type Hole } from './holes';

const PADDING = 30;
/**
 * Distance from a hole to the middle of a bubble above or below the hole. It is longer below,
 * because the finger needs room there as well.
 */
const ABOVE = 62;
const BELOW = 130;

/** A small bubble next to the target, with a few words. */
export class Prompt extends ChildView {
  private readonly parts = this.needs({ prompt_text: i18nLabel, plate: Node, prompt_tip: Node });
  /** Whether the bubble is shown. While it fades out, this is already false. */
  private isSaying = false;

  say(key: string, holes: readonly Hole[]): void {
    const { node } = this;
    const { prompt_text: text, plate, prompt_tip: tip } = this.parts;
    const { x, y, width, height } = holes.reduce(boundingRect, holes[0] as Hole);
    const isNew = !this.isSaying;
    this.isSaying = true;
    node.active = true;
    text.string = key;
    plate.width = text.node.width + 2 * PADDING;
    const { size, safeArea } = stage;
    const most = (size.width - plate.width) / 2 - 12;
    const isAbove = y + height + ABOVE + plate.height < size.height / 2 - safeArea.top;
    node.setPosition(
      GameUtils.clamp(x + width / 2, -most, most),
      isAbove ? y + height + ABOVE : y - BELOW,
    );
    tip.active = isAbove;
    tip.x = GameUtils.clamp(x + width / 2 - node.x, 40 - plate.width / 2, plate.width / 2 - 40);
    if (!isNew) return;
    tweens.stopAllOf(node);
    node.opacity = 255;
    tween(node).set({ scale: 0.4 }).to(0.25, { scale: 1 }, { easing: 'backOut' }).start();
  }

  disappear(): void {
    if (!this.isSaying) return;
    this.isSaying = false;
    const { node } = this;
    tweens.stopAllOf(node);
    fade(node, false);
  }
}
