import { type Node, tween } from '../engine';

/**
 * Lets the characters at the top of a window sway their heads, and lets their speech bubble pop up.
 * The motions end when the nodes are destroyed.
 */
export function startGreeting(banner: Node): void {
  const heads = [...banner.walk()].filter(({ name }) => name === 'head');
  for (const [index, head] of heads.entries()) {
    const angle = index % 2 === 0 ? 4 : -4;
    tween(head)
      .to(1.1 + index * 0.2, { angle }, { easing: 'sineInOut' })
      .to(1.1 + index * 0.2, { angle: -angle }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }
  const speech = banner.find('speech');
  if (!speech) return;
  tween(speech.setScale(0)).delay(0.12).to(0.24, { scale: 1 }, { easing: 'backOut' }).start();
}
