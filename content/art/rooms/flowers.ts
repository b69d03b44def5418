/*
 * Draws potted plants and vases of cut flowers as SVG strings that stand on a given foot point,
 * with the plants drawn first so that the vessel hides their lower ends.
 */
import { box, clipped, icon, line, oval } from '../svg';
import { contactShadow, mixColors, ovalPath, softBox, softShape, type Tone } from './soft';

/** Draws a plant in a pot, about 44 wide. `name` is the plant's icon. */
export function pottedPlant(name: string, x: number, foot: number, color: Tone): string {
  // Upper edge of the rim. The pot begins 8 below it and is 30 high, which ends exactly at `foot`.
  const top = foot - 38;
  return [
    contactShadow(x, foot, 62, 13),
    icon(name, x, top - 20, 62),
    softShape(`M${x - 19} ${top + 8}h38l-5 26q-1 4-6 4h-16q-5 0-6-4Z`, color, {
      reach: 8,
      shine: 0.8,
    }),
    softBox(box(x - 23, top, 46, 13), 6, color, { reach: 5, shine: 0.9 }),
  ].join('');
}

/** Draws a vase with three cut flowers, the tallest in the middle. */
export function vase(x: number, foot: number, color: Tone, flowers: readonly string[]): string {
  // The sides drop 38 and then 20, so the neck lies 58 above the foot.
  const body = `M${x - 15} ${foot - 58}h30c2 16 16 22 16 38 0 14-10 20-18 20h-26c-8 0-18-6-18-20 0-16 14-22 16-38Z`;
  // Offset x, offset y, size and turn of each flower. The middle one comes last and so lies in
  // front; its turn of 0 also selects the darker stem.
  const places = [
    [-25, -80, 58, -14],
    [25, -78, 58, 14],
    [0, -94, 62, 0],
  ] as const;
  // Stems start at 50 above the foot, 8 below the neck, where the body covers them. `flowers`
  // needs at least one name; with two, the middle flower repeats the first.
  return [
    contactShadow(x, foot, 84, 17),
    ...places.map(([dx, , , turn]) =>
      line(`M${x} ${foot - 50}L${x + dx * 0.7} ${foot - 74}`, turn ? '#4FA765' : '#3F9455', 6),
    ),
    ...places.map(([dx, dy, size, turn], index) =>
      icon(flowers[index % flowers.length]!, x + dx, foot + dy, size, { turn }),
    ),
    softShape(body, color, { reach: 11, shine: 0.9, shade: 0.45 }),
    clipped(
      body,
      line(`M${x - 40} ${foot - 22}h80`, '#FFFFFF', 7, { opacity: 0.6 }),
      line(`M${x - 40} ${foot - 11}h80`, '#FFFFFF', 3.5, { opacity: 0.5 }),
    ),
    softShape(ovalPath(x, foot - 58, 18, 5), color, { reach: 4 }),
    oval(x, foot - 58, 13, 3, mixColors(color.base, color.deep, 0.6)),
  ].join('');
}
