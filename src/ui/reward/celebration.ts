import { type Node, random, type Tween, tween } from '../../engine';

/* Motions of the windows that hand something out. The caller starts and stops them. */

export const turnRays = (rays: Node): Tween => tween(rays).by(60, { angle: -360 }).repeatForever();

/** The children of `source` fly out in a fan, and sink. */
export function throwConfetti(source: Node): Tween[] {
  return source.children.map((piece, index, { length }) => {
    const turn = Math.PI * (0.1 + (0.8 * (index + random.next())) / length);
    const reach = 260 + random.next() * 420;
    const x = Math.cos(turn) * reach;
    const y = Math.sin(turn) * reach;
    const angle = random.next() * 180;
    Object.assign(piece.setPosition(0, 0).setScale(0.4), { active: true, opacity: 255, angle });
    return tween(piece)
      .to(0.5, { x, y, scale: 1 }, { easing: 'circOut' })
      .parallel(
        tween(piece).to(2.4, { y: y - 520, angle: angle + 300 }, { easing: 'sineIn' }),
        tween(piece).delay(1.6).to(0.8, { opacity: 0 }),
      );
  });
}

/** The next step pops up, and breathes until it is taken. */
export function inviteTap(button: Node, delay = 0): Tween {
  button.active = true;
  return tween(button.setScale(0))
    .delay(delay)
    .to(0.24, { scale: 1 }, { easing: 'backOut' })
    .sequence(
      tween(button)
        .to(0.8, { scale: 1.04 }, { easing: 'sineInOut' })
        .to(0.8, { scale: 1 }, { easing: 'sineInOut' })
        .repeatForever(),
    );
}
