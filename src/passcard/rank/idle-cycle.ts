import { type Node, type Tween, tween } from '../../engine';

const soft = { easing: 'sineInOut' } as const;

const breathe = (figure: Node): Tween =>
  tween(figure).by(0.8, { scaleY: 0.04 }, soft).by(0.8, { scaleY: -0.04 }, soft);

const leap = (figure: Node): Tween =>
  tween(figure)
    .by(0.22, { y: 30, angle: 8 }, { easing: 'sineOut' })
    .by(0.24, { y: -30, angle: -8 }, { easing: 'sineIn' })
    .repeat(2);

const swing = (lantern: Node): Tween =>
  tween(lantern)
    .to(0.4, { angle: 14 }, soft)
    .to(0.7, { angle: -10 }, soft)
    .to(0.6, { angle: 5 }, soft)
    .to(0.4, { angle: 0 }, soft);

/**
 * Plays the idle animation of a scene in a loop: its figure mostly rests and sometimes leaps, and
 * wind swings the lanterns. The animation ends when the nodes are destroyed.
 */
export function playIdleCycle(scene: Node): void {
  const figure = scene.child('figure');
  const lanterns = scene.children.filter(({ name }) => name === 'lantern');
  const rest = () => breathe(figure).repeat(2);
  tween(scene)
    .sequence(rest(), leap(figure), rest())
    .parallel(...lanterns.map(swing))
    .repeatForever()
    .start();
}
