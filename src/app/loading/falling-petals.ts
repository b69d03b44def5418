import { type Node, random, stage, tween } from '../../engine';

/** Lets the flowers of the osmanthus trees drift down across the whole node, without end. */
export function letPetalsFall(sky: Node): void {
  for (const petal of sky.children) fall(petal, random.next());
}

/** `share` is the part of the way that the petal already has behind it, from 0 to 1. */
function fall(petal: Node, share: number): void {
  const { width, height } = stage.size;
  const from = { x: random.integerBetween(-width / 2, width / 2 + 80), y: height / 2 + 40 };
  const sway = random.integerBetween(30, 70);
  const turn = random.integerBetween(-260, 260);
  const drift = random.integerBetween(-160, -40);
  petal.active = true;
  petal.setScale(0.7 + random.next() * 0.5);
  tween(petal)
    .animate(random.integerBetween(7, 11) * (1 - share), (part) => {
      const way = share + (1 - share) * part;
      const x = from.x + drift * way + sway * Math.sin(way * 9);
      petal.setPosition(x, from.y - (height + 80) * way);
      petal.angle = turn * way;
    })
    .call(() => fall(petal, 0))
    .start();
}
