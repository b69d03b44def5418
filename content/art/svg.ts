/** A rectangle. Throughout this file, lengths are in design units and y points down. */
export interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export function box(x: number, y: number, width: number, height: number): Box {
  return { x, y, width, height };
}

/**
 * Returns the box after a border has been cut off at each side. A negative border makes the box
 * larger.
 */
export function inset(area: Box, left: number, top = left, right = left, bottom = top): Box {
  return box(area.x + left, area.y + top, area.width - left - right, area.height - top - bottom);
}

/**
 * A gradient is written into the SVG directly before the shape that it fills. Its id consists of
 * its colours and its direction. A drawing therefore always has the same text, by which the build
 * finds pictures that it has drawn before.
 */
export interface Gradient {
  readonly id: string;
  readonly svg: string;
}

export type Paint = string | Gradient;

export type Attributes = Readonly<Record<string, string | number>>;

/** For example `[0.62, '#1FB88C']`. The opacity is 1 if omitted. */
export type Stop = readonly [offset: number, color: string, opacity?: number];

/** A gradient from the top of the filled shape to its bottom. `turn` tilts it to the right. */
export function vertical(stops: readonly Stop[], turn = 0): Gradient {
  return gradient('linearGradient', { x1: 0, y1: 0, x2: turn, y2: 1 }, stops);
}

/**
 * A gradient from the middle of the filled shape outwards, or from another point of it. `x`, `y`
 * and `radius` are shares of the shape's size.
 */
export function radial(stops: readonly Stop[], x = 0.5, y = 0.5, radius = 0.5): Gradient {
  return gradient('radialGradient', { cx: x, cy: y, r: radius }, stops);
}

function gradient(tag: string, place: Attributes, stops: readonly Stop[]): Gradient {
  const id = [tag[0], ...Object.values(place), ...stops.flat()].join('_').replaceAll('#', '');
  const inside = stops.map(([offset, color, opacity = 1]) =>
    element('stop', { offset, 'stop-color': color, 'stop-opacity': opacity }),
  );
  return { id, svg: element(tag, { id, ...place }, inside.join('')) };
}

export function rounded(area: Box, radius: number, paint: Paint, more?: Attributes): string {
  const rx = Math.min(radius, area.width / 2, area.height / 2);
  return painted('rect', { ...area, rx }, paint, more);
}

export function disc(cx: number, cy: number, r: number, paint: Paint, more?: Attributes): string {
  return painted('circle', { cx, cy, r }, paint, more);
}

export function oval(
  cx: number,
  cy: number,
  rx: number,
  ry: number,
  paint: Paint,
  more?: Attributes,
): string {
  return painted('ellipse', { cx, cy, rx, ry }, paint, more);
}

export function shape(path: string, paint: Paint, more?: Attributes): string {
  return painted('path', { d: path }, paint, more);
}

/** Draws a line with round ends and corners. */
export function line(path: string, color: string, width: number, more?: Attributes): string {
  return element('path', {
    d: path,
    fill: 'none',
    stroke: color,
    'stroke-width': width,
    'stroke-linecap': 'round',
    'stroke-linejoin': 'round',
    ...more,
  });
}

export function group(attributes: Attributes, ...parts: readonly string[]): string {
  return element('g', attributes, parts.join(''));
}

/**
 * Moves something that is drawn round 0, 0 to its place, turned by `turn` degrees and scaled. A
 * negative `width` mirrors it.
 */
export function at(
  x: number,
  y: number,
  parts: string,
  turn = 0,
  scale = 1,
  width = scale,
): string {
  const transform = [
    `translate(${shortNumber(x)} ${shortNumber(y)})`,
    turn ? `rotate(${shortNumber(turn)})` : '',
    scale === 1 && width === 1 ? '' : `scale(${width} ${scale})`,
  ];
  return group({ transform: transform.join('') }, parts);
}

export function blurred(deviation: number, opacity: number, ...parts: readonly string[]): string {
  const id = `blur${deviation}`.replace('.', '-');
  const region = { x: '-60%', y: '-60%', width: '220%', height: '220%' };
  return (
    element(
      'filter',
      { id, ...region, 'color-interpolation-filters': 'sRGB' },
      element('feGaussianBlur', { stdDeviation: deviation }),
    ) + group({ filter: `url(#${id})`, opacity }, ...parts)
  );
}

/** Hides everything outside the path. */
export function clipped(path: string, ...parts: readonly string[]): string {
  const id = `clip${hash(path)}`;
  return (
    element('clipPath', { id }, element('path', { d: path })) +
    group({ 'clip-path': `url(#${id})` }, ...parts)
  );
}

export interface IconOptions {
  /** Rotation in degrees, clockwise. */
  readonly turn?: number;
  readonly mirrored?: boolean;
  readonly opacity?: number;
}

/**
 * Draws an icon of the package @iconify-json/fluent-emoji with its middle at `x`, `y`. The build
 * inserts icons as pixels, so size and corner are rounded to whole units.
 */
export function icon(
  name: string,
  x: number,
  y: number,
  size: number,
  { turn = 0, mirrored = false, opacity = 1 }: IconOptions = {},
): string {
  const edge = Math.round(size);
  const moved = turn !== 0 || mirrored;
  const left = moved ? -edge / 2 : Math.round(x - edge / 2);
  const top = moved ? -edge / 2 : Math.round(y - edge / 2);
  const transform = `translate(${shortNumber(x)} ${shortNumber(y)}) rotate(${turn}) scale(${mirrored ? -1 : 1} 1)`;
  return element('image', {
    href: `icon:${name}`,
    width: edge,
    height: edge,
    x: left,
    y: top,
    ...(moved && { transform }),
    ...(opacity < 1 && { opacity }),
  });
}

function painted(tag: string, place: Attributes, paint: Paint, more?: Attributes): string {
  if (typeof paint === 'string') return element(tag, { ...place, fill: paint, ...more });
  return paint.svg + element(tag, { ...place, fill: `url(#${paint.id})`, ...more });
}

function element(tag: string, attributes: Attributes, inside = ''): string {
  const text = Object.entries(attributes)
    .map(([name, value]) => ` ${name}="${typeof value === 'number' ? shortNumber(value) : value}"`)
    .join('');
  return inside ? `<${tag}${text}>${inside}</${tag}>` : `<${tag}${text}/>`;
}

export function shortNumber(value: number): string {
  return String(Math.round(value * 100) / 100);
}

/**
 * Returns the same id for the same text in every build. Otherwise, the build wouldn't find the
 * pictures that it has drawn before, because it looks for them by their text.
 */
function hash(text: string): string {
  let sum = 0;
  for (let index = 0; index < text.length; index++) {
    sum = (Math.imul(sum, 31) + text.charCodeAt(index)) >>> 0;
  }
  return sum.toString(36);
}

/** Returns a closed path through the points. */
export function polygon(points: readonly (readonly [x: number, y: number])[]): string {
  return `M${points.map(([x, y]) => `${shortNumber(x)} ${shortNumber(y)}`).join('L')}Z`;
}
