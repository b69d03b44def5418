/*
 * Draws a laid table's larger pieces as plain SVG strings: the table, a plate, a cup and a stool.
 * Unlike the drawings with their own origin, these take their position in the room directly. Each
 * one joins its layers from back to front, starting with the shadow.
 */
import { colors } from '../palette';
import { blurred, clipped, line, oval, shortNumber } from '../svg';
import { contactShadow, mixColors, ovalPath, shiftTone, softShape, type Tone, tones } from './soft';

/** Draws an oval table with a tablecloth. `y` is the middle of its top. */
export function diningTable(x: number, y: number, width: number, height: number): string {
  const [rx, ry] = [width / 2, width * 0.135];
  const top = ovalPath(x, y, rx, ry);
  const drop = 44;
  const waves = 9;
  // Goes along the front half of the oval from right to left. With nine waves, the first ends at
  // 20 degrees and the last at 180, exactly below the left end of the top. The control point
  // halfway lies 22 lower and makes the wave hang.
  const hem = Array.from({ length: waves }, (_, index) => {
    const angle = (Math.PI * (index + 1)) / waves;
    const bend = (Math.PI * (index + 0.5)) / waves;
    const point = (turn: number, more: number) =>
      `${shortNumber(x + (rx + 5) * Math.cos(turn))} ${shortNumber(y + ry * Math.sin(turn) + drop + more)}`;
    return `Q${point(bend, 22)} ${point(angle, 0)}`;
  });
  const skirt = `M${x + rx} ${y}L${shortNumber(x + rx + 5)} ${y + drop}${hem.join('')}L${x - rx} ${y}Z`;
  // The stripes fan out downwards and run past the hem. The same lines are clipped once to the
  // skirt and once to the top, so they continue across the edge.
  const checks = Array.from({ length: 17 }, (_, index) => {
    const share = (index - 8) / 8;
    return line(
      `M${shortNumber(x + rx * share)} ${shortNumber(y - ry)}L${shortNumber(x + (rx + 14) * share * 1.04)} ${y + drop + ry + 30}`,
      '#EF6E8C',
      12,
      { opacity: 0.3 },
    );
  });
  const rows = [-0.8, -0.4, 0, 0.4, 0.8].map((share) =>
    line(`M${x - rx} ${shortNumber(y + ry * share)}H${x + rx}`, '#EF6E8C', 7, { opacity: 0.3 }),
  );
  // These arcs follow the front rim, 10 and 34 below it.
  const hanging = [10, 34].map(
    (down) =>
      `<path d="M${x - rx - 4} ${y + down}A${shortNumber(rx + 4)} ${shortNumber(ry)} 0 0 0 ${x + rx + 4} ${y + down}" fill="none" stroke="#EF6E8C" stroke-width="10" opacity=".3"/>`,
  );
  const leg = (dx: number, from: number) =>
    softShape(`M${x + dx - 13} ${y + from}h26l-5 ${height - from}q-8 6-16 0Z`, tones.oak, {
      reach: 9,
    });
  // The legs start 20 below the middle of the top, where the skirt, painted later, hides their
  // upper ends.
  return [
    contactShadow(x, y + height, width * 0.86, width * 0.13),
    leg(-rx * 0.62, 20),
    leg(rx * 0.62, 20),
    blurred(6, 0.35, oval(x, y + drop + ry * 0.9, rx * 0.92, 16, '#4B2149')),
    softShape(skirt, tones.cream, { reach: 12, shade: 0.4 }),
    clipped(skirt, ...checks, ...hanging),
    softShape(top, tones.cream, { reach: 6, shade: 0.12 }),
    clipped(
      top,
      ...checks,
      ...rows,
      blurred(12, 0.6, oval(x - rx * 0.4, y - ry * 0.4, rx * 0.4, ry * 0.36, colors.white)),
    ),
  ].join('');
}

export function plate(x: number, y: number, color: Tone): string {
  return [
    blurred(3, 0.35, oval(x, y + 6, 47, 13, '#5B2A50')),
    softShape(ovalPath(x, y, 46, 13), tones.white, { reach: 5, shade: 0.4 }),
    `<ellipse cx="${x}" cy="${y - 1}" rx="38" ry="9.5" fill="none" stroke="${color.base}" stroke-width="3.5"/>`,
    oval(x, y, 28, 6, '#EADCE8', { opacity: 0.7 }),
  ].join('');
}

/**
 * `foot` is the lower edge; the rim is 31 above it. The handle comes before the body, which covers
 * its ends.
 */
export function cup(x: number, foot: number, color: Tone): string {
  return [
    blurred(2, 0.35, oval(x, foot, 21, 5, '#5B2A50')),
    line(`M${x + 16} ${foot - 23}q15-2 13 8t-16 7`, color.base, 5.5),
    softShape(`M${x - 19} ${foot - 31}h38l-4 24q-2 8-11 8h-8q-9 0-11-8Z`, color, {
      reach: 7,
      shine: 0.9,
    }),
    oval(x, foot - 31, 19, 5, mixColors(color.light, colors.white, 0.5)),
    oval(x, foot - 30, 15, 3.4, '#9A5A43'),
  ].join('');
}

/** Draws a round stool with a soft seat. `y` is the middle of the seat. */
export function stool(x: number, y: number, color: Tone): string {
  const leg = (dx: number, lean: number) =>
    softShape(`M${x + dx - 7} ${y + 6}h14l${lean} 62q-5 4-10 0Z`, tones.oak, { reach: 6 });
  // The third leg comes last and so stands in front of the outer two. The seat then covers the
  // upper ends.
  return [
    contactShadow(x, y + 68, 108, 22),
    leg(-30, -8),
    leg(30, 12),
    leg(0, 2),
    softShape(`M${x - 46} ${y}v10a46 14 0 0 0 92 0v-10Z`, shiftTone(color, 0.3), { reach: 7 }),
    softShape(ovalPath(x, y, 47, 15), color, { reach: 8, shine: 0.9, shade: 0.25 }),
  ].join('');
}
