/** The share of the way for a share of the time, both 0 to 1; some run past the end and return. */
export type Ease = (time: number) => number;

/** How each family begins; its other forms follow from that. */
const easeIns = {
  sine: (t) => 1 - Math.cos((t * Math.PI) / 2),
  quad: (t) => t * t,
  cubic: (t) => t ** 3,
  quart: (t) => t ** 4,
  quint: (t) => t ** 5,
  expo: expoIn,
  circ: (t) => 1 - Math.sqrt(1 - t * t),
  /** Draws back by a tenth of the way first. */
  back: (t) => t * t * (2.70158 * t - 1.70158),
  bounce: (t) => 1 - bounceOut(1 - t),
  elastic: (t) => -expoIn(t) * Math.sin(((t * 10 - 10.75) * 2 * Math.PI) / 3),
} satisfies Record<string, Ease>;

function expoIn(t: number): number {
  return (2 ** (10 * t) - 1) / 1023;
}

/** A ball that lands at 1 and bounces three times, each time lower. */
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

/** `In` starts slowly, `Out` ends slowly, `OutIn` is slow in the middle. */
const forms = {
  In: (begin) => begin,
  Out: (begin) => (t) => 1 - begin(1 - t),
  InOut: (begin) => (t) => (t < 0.5 ? begin(2 * t) / 2 : 1 - begin(2 - 2 * t) / 2),
  OutIn: (begin) => (t) => (t < 0.5 ? (1 - begin(1 - 2 * t)) / 2 : (1 + begin(2 * t - 1)) / 2),
} satisfies Record<string, (begin: Ease) => Ease>;

export type EaseName =
  | 'linear'
  /** Soft at both ends, `fade` a little more so. */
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

/** `name` is an `EaseName`; it may come from a file, so a wrong one is refused here. */
export function easeNamed(name: string): Ease {
  const ease = eases.get(name);
  if (!ease) throw new Error(`There is no easing "${name}". Known: ${easeNames.join(', ')}.`);
  return ease;
}
