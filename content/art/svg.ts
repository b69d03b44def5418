/** The few shapes that all pictures are made of. Lengths are design units, y down. */
export interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

export function box(x: number, y: number, width: number, height: number): Box {
  return { x, y, width, height };
}

/** The box without a border on each side; a negative one grows it. */
export function inset(area: Box, left: number, top = left, right = left, bottom = top): Box {
  return box(area.x + left, area.y + top, area.width - left - right, area.height - top - bottom);
}

/**
 * A gradient writes itself beside the shape that it fills. Its id is made of its colours, so a
 * picture's text, by which drawn pictures are kept, depends on nothing but the picture.
 */
export interface Gradient {
  readonly id: string;
  readonly svg: string;
}

export type Paint = string | Gradient;

export type Attributes = Readonly<Record<string, string | number>>;

/** `[0.62, '#1FB88C']`, with an opacity where it isn't 1. */
export type Stop = readonly [offset: number, color: string, opacity?: number];

/** From the top of what it fills to its foot; `turn` leans it towards the right. */
export function vertical(stops: readonly Stop[], turn = 0): Gradient {
  return gradient('linearGradient', { x1: 0, y1: 0, x2: turn, y2: 1 }, stops);
}

/** From the middle, or from another point of what it fills, to the edge. */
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

/** A line with round ends and corners. */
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

/** Moves what is drawn round 0, 0 to its place. A negative width mirrors it. */
export function at(
  x: number,
  y: number,
  parts: string,
  turn = 0,
  scale = 1,
  width = scale,
): string {
  const transform = [
    `translate(${short(x)} ${short(y)})`,
    turn ? `rotate(${short(turn)})` : '',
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

/** Shows of the parts only what lies inside the path. */
export function clipped(path: string, ...parts: readonly string[]): string {
  const id = `clip${hash(path)}`;
  return (
    element('clipPath', { id }, element('path', { d: path })) +
    group({ 'clip-path': `url(#${id})` }, ...parts)
  );
}

export interface IconOptions {
  /** In degrees, clockwise. */
  readonly turn?: number;
  readonly mirrored?: boolean;
  readonly opacity?: number;
}

/**
 * An icon of the package @iconify-json/fluent-emoji with its middle at x, y. It stands on whole
 * units: the build sets it in as pixels.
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
  const transform = `translate(${short(x)} ${short(y)}) rotate(${turn}) scale(${mirrored ? -1 : 1} 1)`;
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
    .map(([name, value]) => ` ${name}="${typeof value === 'number' ? short(value) : value}"`)
    .join('');
  return inside ? `<${tag}${text}>${inside}</${tag}>` : `<${tag}${text}/>`;
}

export function short(value: number): string {
  return String(Math.round(value * 100) / 100);
}

/** The same for the same text, so that drawn pictures can be kept by what they are made of. */
function hash(text: string): string {
  let sum = 0;
  for (let index = 0; index < text.length; index++) {
    sum = (Math.imul(sum, 31) + text.charCodeAt(index)) >>> 0;
  }
  return sum.toString(36);
}

/** A path from points; closed when it goes round something. */
export function polygon(points: readonly (readonly [x: number, y: number])[]): string {
  return `M${points.map(([x, y]) => `${short(x)} ${short(y)}`).join('L')}Z`;
}
