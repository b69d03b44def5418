import { colors } from '../palette';
import { at, blurred, box, clipped, disc, line, oval, rounded, shape, shortNumber } from '../svg';
import { sand } from './beach';
import { scallopShell } from './hut';
import { contactShadow, ovalPath, softBox, softShape, type Tone, tones } from './soft';

/** Draws a striped parasol. `x`, `foot` is the point where its pole stands. */
export function parasol(x: number, foot: number, height: number, color: Tone): string {
  const top = foot - height;
  const half = 158;
  const dome = `M${x - half} ${top + 112}C${x - half + 10} ${top + 20} ${x - 60} ${top} ${x} ${top}S${x + half - 10} ${top + 20} ${x + half} ${top + 112}`;
  const wide = (half * 2) / 6;
  const hem = `q${shortNumber(-wide / 2)} 22 ${shortNumber(-wide)} 0`.repeat(6);
  const cloth = `${dome}${hem}Z`;
  const stripe = (from: number, to: number) =>
    `M${x} ${top - 4}Q${shortNumber(x + (from * half) / 1.5)} ${top + 30} ${shortNumber(x + from * half)} ${top + 140}H${shortNumber(x + to * half)}Q${shortNumber(x + (to * half) / 1.5)} ${top + 30} ${x} ${top - 4}Z`;
  return [
    contactShadow(x + 10, foot, 300, 44),
    softBox(box(x - 7, top + 10, 14, height - 8), 6, tones.oak, { reach: 6 }),
    softShape(`M${x - 34} ${foot + 6}q8-24 34-24t34 24Z`, sand, { reach: 7, shade: 0.3 }),
    blurred(8, 0.26, shape(cloth, '#4B2A66', { transform: 'translate(4 14)' })),
    softShape(cloth, color),
    clipped(
      cloth,
      ...[-1, -1 / 3, 1 / 3].map((from) => shape(stripe(from, from + 1 / 3), '#FFFAF0')),
      ...[-2 / 3, -1 / 3, 0, 1 / 3, 2 / 3].map((share) =>
        line(
          `M${x} ${top}Q${shortNumber(x + (share * half) / 1.5)} ${top + 30} ${shortNumber(x + share * half)} ${top + 130}`,
          color.deep,
          3,
          { opacity: 0.25 },
        ),
      ),
      blurred(12, 0.42, line(cloth, color.deep, 26, { transform: 'translate(-12 -8)' })),
      blurred(6, 0.75, line(cloth, colors.white, 14, { transform: 'translate(5 6)' })),
    ),
    disc(x, top - 3, 10, color.deep),
    disc(x - 1, top - 5, 9, tones.honey.base),
    disc(x - 4, top - 8, 3, colors.white, { opacity: 0.9 }),
  ].join('');
}

/** Draws a deck chair from the side: cloth on a wooden frame, with the head end at the left. */
export function deckChair(x: number, foot: number, color: Tone): string {
  const p = (dx: number, up: number) => `${x + dx} ${foot - up}`;
  const path =
    `M${p(-128, 146)}Q${p(-120, 162)} ${p(-104, 150)}C${p(-72, 88)} ${p(-40, 68)} ${p(10, 64)}` +
    `S${p(90, 74)} ${p(124, 88)}Q${p(142, 84)} ${p(134, 66)}C${p(96, 38)} ${p(50, 24)} ${p(4, 24)}` +
    `S${p(-104, 60)} ${p(-128, 146)}Z`;
  const bar = (fromX: number, fromY: number, toX: number, toY: number) =>
    line(`M${x + fromX} ${foot + fromY}L${x + toX} ${foot + toY}`, tones.oak.deep, 15) +
    line(`M${x + fromX} ${foot + fromY - 1}L${x + toX} ${foot + toY - 1}`, tones.oak.base, 11) +
    line(
      `M${x + fromX - 2} ${foot + fromY - 3}L${x + toX - 2} ${foot + toY - 3}`,
      tones.oak.light,
      3,
    );
  return [
    contactShadow(x, foot + 2, 300, 40),
    bar(-120, -142, 66, 0),
    bar(128, -70, -70, 0),
    softShape(path, color, { reach: 10, shine: 0.8 }),
    clipped(
      path,
      ...[-96, -58, -20, 18, 56, 94, 132].map((dx) =>
        line(`M${x + dx} ${foot - 170}l-22 150`, '#FFFAF0', 13, { opacity: 0.85 }),
      ),
    ),
    bar(-60, -62, 92, -62),
    softShape(ovalPath(x - 104, foot - 134, 26, 17), tones.white, { reach: 7, shade: 0.4 }),
  ].join('');
}

/** Draws a surfboard that is stuck upright in the sand. */
export function surfboard(x: number, foot: number, height: number, color: Tone): string {
  const top = foot - height;
  const board = `M${x} ${top}C${x + 44} ${top + 50} ${x + 50} ${top + height * 0.6} ${x + 32} ${foot}H${x - 32}C${x - 50} ${top + height * 0.6} ${x - 44} ${top + 50} ${x} ${top}Z`;
  return at(
    0,
    0,
    [
      contactShadow(x + 8, foot + 2, 130, 26),
      softShape(board, color, { reach: 13, shine: 0.9 }),
      clipped(
        board,
        rounded(box(x - 60, top + height * 0.56, 120, 30), 0, '#FFFAF0'),
        rounded(box(x - 60, top + height * 0.7, 120, 13), 0, tones.honey.base),
        line(`M${x} ${top}V${foot}`, '#FFFAF0', 5, { opacity: 0.7 }),
        ...[0, 72, 144, 216, 288].map((turn) =>
          at(x, top + height * 0.3, oval(0, -15, 9, 14, '#FFFAF0'), turn),
        ),
        disc(x, top + height * 0.3, 7, tones.honey.base),
      ),
      softShape(`M${x - 48} ${foot + 8}q10-20 48-20t48 20Z`, sand, { reach: 7, shade: 0.3 }),
    ].join(''),
  );
}

/** Draws a sandcastle with three towers and flags. */
export function sandcastle(x: number, foot: number): string {
  const tower = (dx: number, wide: number, high: number, color: string) => {
    const [left, top] = [x + dx - wide / 2, foot - high];
    const teeth = [0, 1, 2].map((index) =>
      softBox(
        box(left - 5 + (index * (wide + 10)) / 2.62, top - 13, (wide + 10) / 4.2, 20),
        4,
        sand,
        { reach: 5 },
      ),
    );
    return [
      line(`M${x + dx} ${top - 8}v-46`, tones.oak.deep, 5),
      shape(`M${x + dx + 2} ${top - 54}q18-6 38 8-20 4-38 16Z`, color),
      ...teeth,
      softBox(box(left - 5, top, wide + 10, 22), 6, sand, { reach: 7 }),
      softBox(box(left, top + 14, wide, high - 14), [6, 6, 12, 12], sand, {
        reach: 11,
        shade: 0.5,
      }),
      rounded(box(x + dx - 8, top + 36, 16, 26), 8, '#A8674A', { opacity: 0.8 }),
    ].join('');
  };
  return [
    contactShadow(x, foot + 2, 290, 44),
    tower(0, 74, 148, tones.rose.base),
    tower(-78, 62, 102, tones.sky.base),
    tower(78, 62, 112, tones.honey.base),
    softBox(box(x - 62, foot - 56, 124, 58), 10, sand, { reach: 11, shade: 0.5 }),
    rounded(box(x - 17, foot - 42, 34, 44), 17, '#8E5642'),
    rounded(box(x - 13, foot - 38, 26, 40), 13, '#5F3040'),
    softShape(`M${x - 128} ${foot + 8}q30-24 60-16t66-2 64 0 66 18Z`, sand, {
      reach: 8,
      shade: 0.3,
    }),
  ].join('');
}

/** Draws flat stones that wind from the back to the front, with a shell next to each. */
export function shellPath(
  stones: readonly (readonly [x: number, y: number, size: number])[],
): string {
  const blush: Tone = { light: '#FFE3D8', base: '#F6C3B4', deep: '#B06A6A' };
  const shells = [tones.rose, tones.cream, tones.coral, tones.grape];
  return stones
    .map(([x, y, size], index) => {
      const color = [tones.white, tones.cream, blush][index % 3]!;
      const side = index % 2 ? -1 : 1;
      return [
        blurred(3, 0.3, oval(x + 2, y + size * 0.16, size, size * 0.4, '#8E5642')),
        softShape(ovalPath(x, y, size, size * 0.38), color, { reach: size * 0.2, shade: 0.4 }),
        scallopShell(x + side * size * 1.3, y - 6, shells[index % 4]!, side * 40, size / 46),
      ].join('');
    })
    .join('');
}
