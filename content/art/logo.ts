import { blossom } from './effects';
import { logoLetters } from './logo-letters';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { at, blurred, clipped, line, shape, vertical } from './svg';

const size = 152;
const scale = size / 1000;

interface Letter {
  readonly path: string;
  readonly x: number;
  readonly y: number;
  readonly turn: number;
  readonly role: RoleName;
}

/** The letters stand on a gentle arch. The first two are golden, the others rose. */
const letters: readonly Letter[] = [
  { x: 116, y: 132, turn: -5, role: 'honey' },
  { x: 272, y: 114, turn: -2, role: 'honey' },
  { x: 428, y: 114, turn: 2, role: 'rose' },
  { x: 584, y: 132, turn: 5, role: 'rose' },
].map((place, index) => ({ ...place, role: place.role as RoleName, path: logoLetters[index]! }));

const faces: Readonly<Partial<Record<RoleName, readonly [string, string, string]>>> = {
  honey: ['#FFF8C8', '#FFC93F', '#FF9420'],
  rose: ['#FFE3E8', '#FF8CA4', '#EE4C76'],
};

/** The game's name. It is the only text that is drawn as a picture; labels write all others. */
export function logo(): Picture {
  return {
    width: 700,
    height: 280,
    svg: [
      blurred(12, 0.3, layer(24, colors.ink, 26)),
      layer(13, colors.lip, 26),
      layer(0, colors.white, 26),
      layer(6, colors.ink, 12),
      layer(0, colors.ink, 12),
      ...letters.map(face),
      flowers,
    ].join(''),
  };
}

/**
 * Draws all letters in one colour, each grown by `thicker` at every side, so that they merge into
 * one shape.
 */
function layer(down: number, color: string, thicker: number): string {
  const grown = (thicker * 2) / scale;
  return letters
    .map((letter) => put(letter, down, shape(letter.path, color) + line(letter.path, color, grown)))
    .join('');
}

function face(letter: Letter): string {
  const { path, role } = letter;
  const [light, base, low] = faces[role]!;
  const paint = vertical([
    [0.08, light],
    [0.5, base],
    [1, low],
  ]);
  const gloss = 'M0 0H1000V330Q500 470 0 400Z';
  return put(
    letter,
    0,
    [
      shape(path, roles[role].base, { transform: 'translate(0 22)' }),
      shape(path, paint),
      clipped(path, shape(gloss, colors.white, { opacity: 0.26 })),
    ].join(''),
  );
}

function put({ x, y, turn }: Letter, down: number, parts: string): string {
  return at(x, y + down, at(-size / 2, -size / 2, parts, 0, scale), turn);
}

const flowers = [
  [30, 56, 1.7],
  [58, 32, 1.2],
  [668, 206, 1.6],
  [640, 226, 1.1],
]
  .map(([x, y, grown]) => blossom(x!, y!, grown!, '#FFC445', '#FFEFB7'))
  .join('');
