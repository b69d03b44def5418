import type { Picture } from '../picture';
import { shortNumber } from '../svg';
import { softShape, type Tone } from './soft';

const tone: Tone = { light: '#FFFFFF', base: '#FBF8FF', deep: '#A791D2' };

/** Directions in degrees in which two lobes of a puff meet. */
const dents = [10, 84, 142, 214, 268, 322];

/** Returns the outline of a small cloud with lobes of different sizes. */
function puffPath(middle: number, radius: number): string {
  const corners = dents.map((degrees) => {
    const turn = (degrees * Math.PI) / 180;
    return { x: middle + radius * Math.cos(turn), y: middle + radius * Math.sin(turn) };
  });
  const [first = { x: 0, y: 0 }] = corners;
  let path = `M${shortNumber(first.x)} ${shortNumber(first.y)}`;
  for (const [index, from] of corners.entries()) {
    const to = corners[index + 1] ?? first;
    const bend = shortNumber(0.6 * Math.hypot(to.x - from.x, to.y - from.y));
    path += `A${bend} ${bend} 0 0 1 ${shortNumber(to.x)} ${shortNumber(to.y)}`;
  }
  return `${path}Z`;
}

/** A puff of smoke. Many of them make the cloud that hides furniture while it is replaced. */
export const smokePuff: Picture = {
  width: 96,
  height: 96,
  svg: softShape(puffPath(48, 37), tone, { reach: 17, shade: 0.5 }),
};
