import { shine } from './light';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { type Box, blurred, box, clipped, rounded, shape, shortNumber } from './svg';

export interface AwningOptions {
  /** Number of stripes. It is odd, so that both ends have the role's colour. */
  readonly stripes: number;
  readonly role: RoleName;
  /** How much narrower the top is than the lower edge, at each side; 30% of a stripe if omitted. */
  readonly taper?: number;
  readonly rail?: boolean;
}

/** Draws striped cloth with a scalloped lower edge. */
export function awningCloth(
  area: Box,
  { stripes, role, taper, rail = false }: AwningOptions,
): string {
  const { x, y, width, height } = area;
  const stripe = width / stripes;
  const hem = stripe * 0.42;
  const narrower = taper ?? stripe * 0.3;
  const foot = y + height - hem;
  const scallops =
    `a${shortNumber(stripe / 2)} ${shortNumber(hem)} 0 0 1 ${shortNumber(-stripe)} 0`.repeat(
      stripes,
    );
  const outline = `M${shortNumber(x + narrower)} ${y}H${shortNumber(x + width - narrower)}L${x + width} ${shortNumber(foot)}${scallops}Z`;

  const bands = Array.from({ length: stripes }, (_, index) => {
    const upper = (part: number) =>
      shortNumber(x + narrower + ((width - 2 * narrower) * part) / stripes);
    const lower = (part: number) => shortNumber(x + stripe * part);
    const band = (from: number, to: number) =>
      `M${upper(from)} ${y}H${upper(to)}L${lower(to)} ${shortNumber(foot)}V${shortNumber(y + height + 2)}H${lower(from)}V${shortNumber(foot)}Z`;
    const color = index % 2 ? colors.cloth : roles[role].base;
    // The right edge of each stripe is darker, as if the cloth hung in soft folds lit from the
    // left.
    return (
      shape(band(index, index + 1), color) +
      shape(band(index + 0.84, index + 1), colors.ink, { opacity: 0.05 })
    );
  });
  return [
    blurred(3, 0.3, shape(outline, colors.ink, { transform: 'translate(0 8)' })),
    clipped(
      outline,
      ...bands,
      rounded(box(x, y, width, height * 0.34), 0, shine, { opacity: 0.75 }),
      rounded(box(x, foot - 3, width, 3), 0, colors.ink, { opacity: 0.12 }),
      rounded(box(x, foot, width, hem + 4), 0, colors.ink, { opacity: 0.07 }),
    ),
    rail ? railOver(box(x + narrower - 6, y - 7, width - 2 * narrower + 12, 13)) : '',
  ].join('');
}

function railOver(area: Box): string {
  return (
    rounded(area, 6.5, colors.lip) + rounded({ ...area, height: area.height - 3 }, 5, colors.white)
  );
}

/** The awning across the top of a page. It is 14 wider than the screen at each side. */
export function pageAwning(role: RoleName): Picture {
  return {
    width: 778,
    height: 128,
    overhang: [8, 8, 8, 18],
    svg: awningCloth(box(0, 0, 778, 128), { stripes: 13, role, rail: true }),
  };
}

export function orderCardAwning(role: RoleName): Picture {
  return {
    width: 200,
    height: 50,
    overhang: [8, 8, 8, 18],
    svg: awningCloth(box(0, 0, 200, 50), { stripes: 7, role, rail: true }),
  };
}
