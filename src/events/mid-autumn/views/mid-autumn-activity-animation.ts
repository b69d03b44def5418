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
import { throwConfetti, turnRays } from '../../../ui/reward/celebration';

/** Seconds for which the merge itself is seen, and the bar below rises. */
export const LEAD_IN = 0.5;
const FADE = 0.2;
/** As soon as a window's panel: the run may end meanwhile. */
const LEAVE = 0.14;

/** A new level of the chain: its item grows out of the bar, and stays until a tap. */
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
      // A tap that was meant for the board must not take it away unseen.
      if (this.canLeave) this.fadeOut();
    };
  }

  protected override onDestroy(): void {
    this.stop();
  }

  playAnimation(from: Readonly<Point>, { id, name }: ItemRow): void {
    const { tap_area, shade, rays, moon, moon_name, confetti, continue: hint } = this.parts;
    this.stop();
    this.show();
    this.node.opacity = 255;
    tap_area.node.active = true;
    showItem(moon, id);
    moon_name.string = i18nManager.getLabel(name);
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
    this.motions = [rise, darken, turnRays(rays)].map((motion) => motion.start());
  }

  getGuideRect(): Rect | undefined {
    return this.canLeave ? this.parts.continue.worldBounds : undefined;
  }

  /** The board hears the next touch already. */
  fadeOut(): void {
    const { node, parts } = this;
    this.canLeave = false;
    parts.tap_area.node.active = false;
    this.motions.push(
      tween(node)
        .to(LEAVE, { opacity: 0 })
        .call(() => this.stop())
        .start(),
    );
  }

  private stop(): void {
    for (const motion of this.motions.splice(0)) motion.stop();
    this.canLeave = false;
    // The next level can come while it would still fall.
    for (const piece of this.parts.confetti.children) piece.active = false;
    this.hide();
  }
}
