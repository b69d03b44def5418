import { AssetsManager } from '../../core/assets/assets-manager';
import { AudioManager } from '../../core/audio-manager';
import { AudioPath } from '../../core/audio-path';
import { i18nManager } from '../../core/i18n-manager';
import { Logger } from '../../core/logger';
import { Node, type Rect, RichText, Sprite, stage, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';
import { rectAround, type TutorialParams } from '../tutorial-defines';
import { overlapArea } from './holes';

const PICTURES = 'gameassets/-views/tutorial/textures';
/**
 * The speaker looks for free space on the screen. This is the distance between two y coordinates
 * that it tries.
 */
const STEP = 40;
/** Space that stays free above and below the speaker. */
const AIR = 24;

/** The NPC who says what to do. It stands where it doesn't hide the targets. */
export class Speaker extends ChildView {
  private readonly parts = this.needs({
    role: Node,
    head: Node,
    dialog: Node,
    text: RichText,
    image: Sprite,
    go_on: Node,
  });
  /** The step that the NPC is explaining. */
  private step: TutorialParams | null = null;

  protected override onInit(): void {
    tween(this.parts.go_on)
      .by(0.4, { y: -8 }, { easing: 'sineInOut' })
      .by(0.4, { y: 8 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  /**
   * `keepClear` lists the areas that should stay visible. `showsTapHint` shows a sign that any tap
   * continues the guide.
   */
  say(step: TutorialParams, keepClear: readonly Rect[], showsTapHint: boolean): void {
    const { node, parts } = this;
    const y = this.findFreeY(step.npcLocation.y, keepClear);
    tweens.stopAllOf(node);
    if (node.opacity === 0) {
      node.y = y - 40;
      pop(parts.role, 0);
    }
    tween(node).to(0.25, { y, opacity: 255 }, { easing: 'cubicOut' }).start();
    if (step === this.step) return;
    this.step = step;
    parts.go_on.active = showsTapHint;
    parts.dialog.active = !step.npcImage;
    parts.image.node.active = false;
    if (step.npcImage) this.showPicture(step).catch((error) => Logger.warn(error));
    else this.showWords(step);
  }

  disappear(): void {
    tweens.stopAllOf(this.node);
    tween(this.node).to(0.18, { opacity: 0 }).start();
  }

  private showWords({ npcSpeakLanguage: key, npcLanguageParams: params }: TutorialParams): void {
    const { dialog, text, head } = this.parts;
    text.string = i18nManager.getLabel(key, params);
    // The speech bubble springs when its text changes. If it is already visible, it shrinks only a
    // little before that.
    pop(dialog, dialog.wasVisibleLastFrame ? 0.94 : 0.7);
    AudioManager.instance.playAudio(AudioPath.SFX_SPEECHBUBBLE);
    tweens.stopAllOf(head);
    tween(head)
      .to(0.14, { angle: 6 }, { easing: 'sineOut' })
      .to(0.22, { angle: -5 }, { easing: 'sineInOut' })
      .to(0.2, { angle: 3 }, { easing: 'sineInOut' })
      .to(0.25, { angle: 0 }, { easing: 'sineInOut' })
      .start();
  }

  private async showPicture(step: TutorialParams): Promise<void> {
    const atlas = await AssetsManager.instance.loadAtlasAsync(PICTURES);
    if (step !== this.step || !this.isValid()) return;
    const { image } = this.parts;
    image.frame = atlas.frame(step.npcImage);
    image.node.active = true;
    pop(image.node, 0);
  }

  /**
   * Returns the y coordinate at which the speaker covers least of the areas in `keepClear`. If
   * there are several, returns the one nearest to `wanted`.
   */
  private findFreeY(wanted: number, keepClear: readonly Rect[]): number {
    const { size, safeArea } = stage;
    const { width, height } = this.node;
    const reach = (size.height - height) / 2 - AIR;
    let best = { y: wanted, cost: Number.POSITIVE_INFINITY };
    for (let y = safeArea.bottom - reach; y <= reach - safeArea.top; y += STEP) {
      const area = rectAround({ x: 0, y }, width, height + 2 * AIR);
      const covered = keepClear.reduce((sum, rect) => sum + overlapArea(area, rect), 0);
      const cost = covered * size.height + Math.abs(y - wanted);
      if (cost < best.cost) best = { y, cost };
    }
    return best.y;
  }
}

function pop(node: Node, scale: number): void {
  tweens.stopAllOf(node);
  tween(node).set({ scale }).to(0.3, { scale: 1 }, { easing: 'backOut' }).start();
}
