import { AudioPath } from '../../../core/audio-path';
import { fade, Node, type Point, random, type Tween, tween, tweens } from '../../../engine';
import { ChildView, playSoundIfOnlyWindow } from '../../../ui';
import { throwConfetti } from '../../../ui/reward/celebration';

/** How many degrees the pinata sways at rest (SWAY), and swings at most after a hit (MAX_ANGLE). */
const SWAY = 3;
const MAX_ANGLE = 24;
/** Seconds until a swing has died down. */
const SWING = 1.6;
/** Number of sweets that fall out when the pinata bursts. */
const SWEETS = 20;
/** The y coordinate at which sweets land, measured from the pinata's middle. */
const GROUND = -250;

/** The pinata on its rope: it swings, cracks, drops sweets and bursts. */
export class Pinata extends ChildView {
  private readonly parts = this.needs({
    rope: Node,
    body: Node,
    skins: Node,
    cracks: Node,
    flash: Node,
    sweets: Node,
    heap: Node,
    confetti: Node,
  });
  private swing: Tween | null = null;
  private nextSweet = 0;
  isBurst = false;

  /** The pinata's middle, in world coordinates. */
  get middle(): Point {
    return this.parts.body.worldPosition;
  }

  protected override onInit(): void {
    this.sway();
  }

  protected override onDestroy(): void {
    this.swing?.stop();
  }

  /** Lets a new pinata down on its rope, unless this one is already hanging there whole. */
  ensureWholePinata(skin: string): void {
    const { skins, body, heap, rope } = this.parts;
    const isNew = this.isBurst || !skins.find(skin)?.active;
    if (!isNew) return;
    for (const one of skins.children) one.active = one.name === skin;
    this.isBurst = false;
    fade(heap, false);
    tweens.stopAllOf(body);
    Object.assign(body.setScale(1), { active: true, opacity: 255 });
    this.showDamage(0);
    tween(rope.setScale(0.2)).to(0.5, { scale: 1 }, { easing: 'backOut' }).start();
    playSoundIfOnlyWindow(AudioPath.PUMPKIN_DROP);
  }

  /** Shows cracks. `share` is 0 for a whole pinata, and 1 for a broken one. */
  showDamage(share: number): void {
    const { children } = this.parts.cracks;
    for (const [index, crack] of children.entries()) {
      crack.active = share >= (index + 1) / (children.length + 1);
    }
  }

  /** `side` is 1 for a hit from the left, and -1 from the right. */
  animateHit(side: number, force = 1): void {
    if (this.isBurst) return;
    const { rope, body, flash } = this.parts;
    const from = rope.angle;
    const reach = Math.max(Math.min(0.6 * from + 17 * side * force, MAX_ANGLE), -MAX_ANGLE);
    this.swing?.stop();
    this.swing = tween(this)
      .animate(SWING, (share) => {
        const turn = 5 * Math.PI * share;
        rope.angle = (1 - share) ** 2 * (from * Math.cos(turn) + reach * Math.sin(turn));
      })
      .call(() => this.sway())
      .start();

    const squash = 0.18 * force;
    tweens.stopAllOf(body);
    tween(body)
      .to(0.04, { scaleX: 1 - squash, scaleY: 1 + squash })
      .to(0.3, { scaleX: 1, scaleY: 1 }, { easing: 'backOut' })
      .start();
    tweens.stopAllOf(flash);
    Object.assign(flash.setScale(0.5), { x: -90 * side, active: true, opacity: 255 });
    tween(flash)
      .to(0.22, { scale: 1.7 * force, opacity: 0 })
      .start();
    this.dropSweets(Math.round(4 * force), 200);
    playSoundIfOnlyWindow(AudioPath.HIT_PUMPKIN, force);
  }

  burst(): void {
    if (this.isBurst) return;
    this.isBurst = true;
    const { body, heap, confetti } = this.parts;
    tweens.stopAllOf(body);
    tween(body)
      .to(0.22, { scaleX: 1.35, scaleY: 1.3 }, { easing: 'sineIn' })
      .call(() => {
        heap.active = true;
        tween(heap.setScale(0)).to(0.45, { scale: 1 }, { easing: 'backOut' }).start();
        this.dropSweets(SWEETS, 320);
        throwConfetti(confetti);
        playSoundIfOnlyWindow(AudioPath.HALLOWEEN_EXPLODE);
      })
      .to(0.1, { scaleX: 1.7, scaleY: 1.6, opacity: 0 })
      .call(() => {
        body.active = false;
      })
      .start();
  }

  private dropSweets(count: number, spread: number): void {
    const { children } = this.parts.sweets;
    for (let dropped = 0, looked = 0; dropped < count && looked < children.length; looked++) {
      const sweet = children[this.nextSweet++ % children.length] as Node;
      // Sweets of earlier hits continue to fall.
      if (sweet.active) continue;
      dropped++;
      const x = (2 * random.next() - 1) * spread;
      const leap = 260 + 300 * random.next();
      const spin = (random.next() - 0.5) * 720;
      Object.assign(sweet.setPosition(0, 0), { active: true, opacity: 255 });
      tween(sweet)
        .animate(0.6 + 0.2 * random.next(), (share) => {
          sweet.setPosition(x * share, leap * share + (GROUND - leap) * share * share);
          sweet.angle = spin * share;
        })
        .to(0.3, { opacity: 0 })
        .call(() => {
          sweet.active = false;
        })
        .start();
    }
  }

  private sway(): void {
    this.swing = tween(this.parts.rope)
      .to(1.3, { angle: SWAY }, { easing: 'sineInOut' })
      .to(1.3, { angle: -SWAY }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }
}
