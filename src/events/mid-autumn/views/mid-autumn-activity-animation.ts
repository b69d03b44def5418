import type { ItemRow } from '../../../board/model/item-helper';
import { showItem } from '../../../board/model/item-sprites';
import { AudioPath } from '../../../core/audio-path';
import { i18nManager } from '../../../core/i18n-manager';
import {
  Label,
  Node,
  type Point,
  type Rect,
  Sprite,
  type Tween,
  tween,
  uiSound,
} from '../../../engine';
import { ChildView, PLButton } from '../../../ui';
import { throwConfetti, turnRaysTween } from '../../../ui/reward/celebration';

/**
 * Seconds for which the player sees the merge itself, and the bar moving, before the new item
 * appears.
 */
export const LEAD_IN = 0.5;
const FADE = 0.2;
/**
 * Seconds of the fade-out. It is as short as the fade-out of a window, because both may happen at
 * the same moment when the run ends.
 */
const LEAVE = 0.14;

/**
 * Celebrates a new level of the chain: its item grows out of the bar, and stays until the player
 * taps.
 */
export class MidAutumnActivityAnimation extends ChildView {
  private readonly parts = this.needs({
    tap_area: PLButton,
    shade: Node,
    rays: Node,
    moon: Sprite,
    moon_name: Label,
    confetti: Node,
    continue: Node,
  });
  private motions: Tween[] = [];
  private canLeave = false;

  protected override onInit(): void {
    this.parts.tap_area.onTouchEnd = () => {
      // Ignores taps until the player has seen the celebration, because these taps may have been
      // meant for the board.
      if (this.canLeave) this.fadeOut();
    };
  }

  protected override onDestroy(): void {
    this.stopAndHide();
  }

  /** Celebrates this item, which rises from the point `from`. */
  playAnimation(from: Readonly<Point>, newItem: ItemRow): void {
    const { tap_area, shade, rays, moon, moon_name, confetti, continue: hint } = this.parts;
    this.stopAndHide();
    this.show();
    this.node.opacity = 255;
    tap_area.node.active = true;
    showItem(moon, newItem.id);
    moon_name.string = i18nManager.getLabel(newItem.name);
    const { x, y } = this.node.toLocal(from);
    shade.opacity = 0;
    hint.active = false;
    const rise = tween(moon.node.setPosition(x, y).setScale(0))
      .delay(LEAD_IN)
      .call(() => uiSound.play(AudioPath.BUFF_CLAIM))
      .to(0.5, { x: 0, y: rays.y, scale: 1 }, { easing: 'backOut' })
      .call(() => {
        uiSound.play(AudioPath.PB_LEVEL_SHOW);
        throwConfetti(confetti);
        hint.opacity = 0;
        hint.active = this.canLeave = true;
        this.motions.push(tween(hint).to(FADE, { opacity: 255 }).start());
      });
    const darken = tween(shade).delay(LEAD_IN).to(0.3, { opacity: 255 });
    this.motions = [rise, darken, turnRaysTween(rays)].map((motion) => motion.start());
  }

  getGuideRect(): Rect | undefined {
    return this.canLeave ? this.parts.continue.worldBounds : undefined;
  }

  /** Fades the celebration out. The next touch already reaches the board. */
  fadeOut(): void {
    const { node, parts } = this;
    this.canLeave = false;
    parts.tap_area.node.active = false;
    this.motions.push(
      tween(node)
        .to(LEAVE, { opacity: 0 })
        .call(() => this.stopAndHide())
        .start(),
    );
  }

  private stopAndHide(): void {
    for (const motion of this.motions.splice(0)) motion.stop();
    this.canLeave = false;
    // Hides confetti that is still falling, because the player may reach the next level before it
    // has landed.
    for (const piece of this.parts.confetti.children) piece.active = false;
    this.hide();
  }
}
