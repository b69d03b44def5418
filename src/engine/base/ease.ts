/**
 * Maps the elapsed part of the time to the covered part of the way, both from 0 to 1. Some easings
 * leave this range for a moment.
 */
export type Ease = (time: number) => number;

/**
 * The `In` variant of each easing family, such as `sineIn`. The other variants are derived from it.
 */
const easeIns = {
  sine: (t) => 1 - Math.cos((t * Math.PI) / 2),
  quad: (t) => t * t,
  cubic: (t) => t ** 3,
  quart: (t) => t ** 4,
  quint: (t) => t ** 5,
  expo: expoIn,
  circ: (t) => 1 - Math.sqrt(1 - t * t),
  /** Moves back by a tenth of the way before it moves forward. */
  back: (t) => t * t * (2.70158 * t - 1.70158),
  bounce: (t) => 1 - bounceOut(1 - t),
  elastic: (t) => -expoIn(t) * Math.sin(((t * 10 - 10.75) * 2 * Math.PI) / 3),
} satisfies Record<string, Ease>;

function expoIn(t: number): number {
  return (2 ** (10 * t) - 1) / 1023;
}

/** Moves like a ball that falls to 1 and bounces three times, each time lower. */
function bounceOut(t: number): number {
  for (const [end, middle, height] of bounces) {
    if (t < end) return 7.5625 * (t - middle) ** 2 + height;
  }
  return 1;
}

const bounces = [
  [1 / 2.75, 0, 0],
  [2 / 2.75, 1.5 / 2.75, 0.75],
  [2.5 / 2.75, 2.25 / 2.75, 0.9375],
  [1, 2.625 / 2.75, 0.984375],
] as const;

/** `In` starts slowly, `Out` ends slowly, `InOut` does both, and `OutIn` is slow in the middle. */
const forms = {
  In: (begin) => begin,
  Out: (begin) => (t) => 1 - begin(1 - t),
  InOut: (begin) => (t) => (t < 0.5 ? begin(2 * t) / 2 : 1 - begin(2 - 2 * t) / 2),
  OutIn: (begin) => (t) => (t < 0.5 ? (1 - begin(1 - 2 * t)) / 2 : (1 + begin(2 * t - 1)) / 2),
} satisfies Record<string, (begin: Ease) => Ease>;

export type EaseName =
  | 'linear'
  /** `smooth` and `fade` start and end softly, `fade` a little more so. */
  | 'smooth'
  | 'fade'
  | `${keyof typeof easeIns}${keyof typeof forms}`;

const eases = new Map<string, Ease>([
  ['linear', (t) => t],
  ['smooth', (t) => t * t * (3 - 2 * t)],
  ['fade', (t) => t ** 3 * (t * (6 * t - 15) + 10)],
]);
for (const [family, begin] of Object.entries(easeIns)) {
  for (const [form, shape] of Object.entries(forms)) eases.set(family + form, shape(begin));
}

export const easeNames: readonly string[] = [...eases.keys()];

/**
 * Returns the easing with this name. Throws if there is none, because the name may come from a
 * file.
 */
export function easeNamed(name: string): Ease {
  const ease = eases.get(name);
  if (!ease) throw new Error(`There is no easing "${name}". Known: ${easeNames.join(', ')}.`);
  return ease;
}
