/*
 * Draws a sofa and the pillows and patterns that go on it. All measurements of the sofa derive
 * from its area, chiefly from the width of an arm, and the bodies overlap on purpose, so that the
 * painting order hides their ends. Pillows and patterns are drawn round 0, 0 instead, and the
 * pillow is then moved and turned as a whole.
 */
import { softStar } from '../effects';
import { colors } from '../palette';
import { at, type Box, blurred, box, clipped, disc, line, shape } from '../svg';
import {
  castShade,
  contactShadow,
  crease,
  cushionPath,
  roundedPath,
  softBox,
  softShape,
  type Tone,
  tones,
} from './soft';

/**
 * Tapers from 20 to 12. The sofa starts its legs 6 above its lower edge and makes them 32 long, so
 * 26 remain visible.
 */
const leg = (x: number, top: number, height: number): string =>
  softShape(`M${x - 10} ${top}h20l-4 ${height}q-6 5-12 0Z`, tones.walnut, { reach: 7 });

/** Draws a sofa with two seats. `area` doesn't include the legs, which are 26 high. */
export function sofa(area: Box, color: Tone): string {
  const { x, y, width, height } = area;
  const arm = width * 0.165;
  const right = x + width;
  const foot = y + height;
  const middle = x + width / 2;
  const back = box(x + arm * 0.42, y, width - arm * 0.84, height * 0.78);
  // Wider than the gap between the arms by 0.3 of an arm, so the cushions end behind them. With a
  // width of 400, an arm is 66, the gap 268 and this 287.8.
  const inside = width - arm * 1.7;
  const seatTop = y + height * 0.5;
  // Leaves a gap of 4 between the two back cushions, which the upright crease darkens.
  const pad = (side: 0 | 1) =>
    box(middle - inside / 2 + (side * inside) / 2 + 2, y + 20, inside / 2 - 4, height * 0.48);
  // Unlike the back cushions, the seats meet exactly at `middle`, and they reach 8 further under
  // the arms.
  const seat = (side: 0 | 1) =>
    box(middle - inside / 2 - 8 + side * (inside / 2 + 8), seatTop, inside / 2 + 8, height * 0.25);
  const front = box(x + arm * 0.5, y + height * 0.7, width - arm, height * 0.27);
  const armBox = (left: number) => box(left, y + height * 0.3, arm, height * 0.7);
  const scroll = (left: number) => {
    const face = armBox(left);
    return [
      softBox(face, [arm * 0.5, arm * 0.5, 22, 22], color, { reach: 16, shade: 0.5, shine: 0.75 }),
      // The seam on the front of the arm.
      line(
        roundedPath(box(face.x + 11, face.y + 12, arm - 22, face.height - 26), [
          arm * 0.38,
          arm * 0.38,
          14,
          14,
        ]),
        color.deep,
        2.5,
        { opacity: 0.28, 'stroke-dasharray': '7 7' },
      ),
    ].join('');
  };
  // Used twice: as the body of the front, and as the limit for the shadow that the seats cast on
  // it.
  const frontPath = roundedPath(front, 16);
  // Goes from back to front. The seats must follow the front panel, since they hang over its upper
  // edge, and the arms come last to cover the ends of everything between them.
  return [
    contactShadow(middle, foot + 22, width * 1.12, 52),
    leg(x + arm * 0.62, foot - 6, 32),
    leg(right - arm * 0.62, foot - 6, 32),
    softBox(back, [56, 56, 20, 20], color, { reach: 16, shine: 0.8 }),
    ...([0, 1] as const).map((side) =>
      softShape(cushionPath(pad(side), 0.05), color, { reach: 20, shade: 0.4, shine: 0.62 }),
    ),
    crease(`M${middle} ${y + 34}V${seatTop}`, 6, 0.4, color.deep),
    softShape(frontPath, color, { reach: 12, shade: 0.5, shine: 0.2 }),
    castShade(frontPath, box(front.x, front.y - 14, front.width, 26), 0.42, 7),
    crease(`M${x + arm} ${seatTop + 6}H${right - arm}`, 16, 0.4, color.deep),
    ...([0, 1] as const).map((side) =>
      softShape(cushionPath(seat(side), 0.06), color, { reach: 17, shade: 0.5, shine: 0.85 }),
    ),
    crease(`M${x + arm + 6} ${y + height * 0.42}V${foot - 14}`, 12, 0.34, color.deep),
    scroll(x),
    scroll(right - arm),
  ].join('');
}

/** Draws a pillow, 84 wide, with its middle at `x`, `y`. */
export function pillow(x: number, y: number, turn: number, color: Tone, pattern: string): string {
  // `pattern` must be drawn round 0, 0, because it is clipped to this outline before the pillow is
  // moved. The shadow is inside the same group, so it turns with the pillow.
  const path = cushionPath(box(-42, -40, 84, 80), -0.04);
  return at(
    x,
    y,
    [
      blurred(6, 0.34, shape(path, '#5B2450', { transform: 'translate(4 9)' })),
      softShape(path, color, { reach: 15, shade: 0.45, shine: 0.8 }),
      clipped(path, pattern),
      line(path, colors.white, 2.5, { opacity: 0.5 }),
    ].join(''),
    turn,
  );
}

export const starPattern = softStar(0, 1, 20, '#FFB445');

/**
 * The outermost dots reach 36.5 from the middle, just inside the pillow's inward-curving edge.
 * Each pair has both numbers, so the defaults of 0 are never used.
 */
export const dotPattern = [
  [0, 0],
  [-22, -17],
  [22, -17],
  [-22, 18],
  [22, 18],
  [0, -31],
  [0, 31],
]
  .map(([x = 0, y = 0]) => disc(x, y, 5.5, colors.white, { opacity: 0.9 }))
  .join('');
