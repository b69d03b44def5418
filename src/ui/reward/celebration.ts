import { type Node, random, type Tween, tween, tweens } from '../../engine';

/*
 * Motions for windows in which the player receives something. The returned tweens don't run until
 * the caller starts them.
 */

/**
 * Turns the rays of a `sunburst`. They turn more slowly than the light behind a single reward,
 * because they fill the screen, and the whole screen would flicker otherwise.
 */
export const turnRaysTween = (rays: Node): Tween => turnTween(rays, 30);

/** Turns the light behind a single reward. */
export const turnLightTween = (light: Node): Tween => turnTween(light, 10);

const turnTween = (node: Node, secondsPerTurn: number): Tween =>
  tween(node).by(secondsPerTurn, { angle: -360 }).repeatForever();

/**
 * Throws the children of `confetti` into the air. They sink and fade out, even if the window closes
 * before that.
 */
export function throwConfetti(confetti: Node): void {
  const { children } = confetti;
  for (const [index, piece] of children.entries()) {
    const turn = Math.PI * (0.1 + (0.8 * (index + random.next())) / children.length);
    const reach = 260 + random.next() * 420;
    const x = Math.cos(turn) * reach;
    const y = Math.sin(turn) * reach;
    const angle = random.next() * 180;
    tweens.stopAllOf(piece);
    Object.assign(piece.setPosition(0, 0).setScale(0.4), { active: true, opacity: 255, angle });
    tween(piece)
      .to(0.5, { x, y, scale: 1 }, { easing: 'circOut' })
      .parallel(
        tween(piece).to(2.4, { y: y - 520, angle: angle + 300 }, { easing: 'sineIn' }),
        tween(piece).delay(1.6).to(0.8, { opacity: 0 }),
      )
      .start();
  }
}

/** Lets the button for the next step pop up, then pulse until the motion is stopped. */
export function popUpAndPulseTween(button: Node, delay = 0): Tween {
  button.active = true;
  return tween(button.setScale(0))
    .delay(delay)
    .to(0.24, { scale: 1 }, { easing: 'backOut' })
    .sequence(pulseTween(button));
}

/** Lets a visible button pulse, because it leads to the next step. */
export const pulseTween = (button: Node): Tween =>
  tween(button)
    .to(0.8, { scale: 1.04 }, { easing: 'sineInOut' })
    .to(0.8, { scale: 1 }, { easing: 'sineInOut' })
    .repeatForever();
