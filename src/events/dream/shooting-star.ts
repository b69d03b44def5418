import { type Node, type Point, tween } from '../../engine';

/**
 * Seconds for the three parts of the animation: the star lights up, flies, and fades together with
 * its last spark.
 */
const RISE = 0.15;
const FLIGHT = 0.55;
const FADE = 0.4;
/** How far above the middle between start and end the control point of the curve lies. */
const BEND = 50;

/**
 * Flies the prefab "shooting_star" from one point to another, both in its own coordinates, and then
 * destroys it.
 */
export function flyAndDestroyStar(star: Node, from: Point, to: Point, onArrive: () => void): void {
  const part = (name: string) => star.child(name);
  const [head, tail, spinner] = [part('head'), part('head/tail'), part('head/star')];
  const sparks = part('sparks').children;
  const control = { x: (from.x + to.x) / 2, y: (from.y + to.y) / 2 + BEND };
  let dropped = 0;

  const place = (share: number) => {
    const { x, y } = head;
    head.setPosition(
      bezier(from.x, control.x, to.x, share),
      bezier(from.y, control.y, to.y, share),
    );
    if (share > 0) tail.angle = (Math.atan2(x - head.x, head.y - y) * 180) / Math.PI;
    tail.scaleY = Math.min(2 * share, 1);
    spinner.angle = -360 * share;
    while (dropped < Math.floor(share * sparks.length)) dropSpark(sparks[dropped++] as Node, head);
  };
  tween(head.setPosition(from.x, from.y).setScale(0))
    .to(RISE, { scale: 1.2 }, { easing: 'backOut' })
    .animate(FLIGHT, place, { easing: 'sineIn' })
    .call(onArrive)
    .to(FADE / 2, { scale: 0 })
    .delay(FADE / 2)
    .call(() => star.destroy())
    .start();
}

const bezier = (start: number, control: number, end: number, share: number): number =>
  (1 - share) ** 2 * start + 2 * share * (1 - share) * control + share ** 2 * end;

function dropSpark(spark: Node, { x, y }: Point): void {
  tween(spark.setPosition(x, y).setScale(1))
    .to(FADE, { y: y - 60, angle: 120, scale: 0 }, { easing: 'sineIn' })
    .start();
}
