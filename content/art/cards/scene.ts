import type { CardScene, Light, Weather } from '../../tables/card-albums';
import { type NpcId, npcBody, npcHead, npcs } from '../npc';
import { brightRoles, colors, roles } from '../palette';
import type { Picture } from '../picture';
import { roomArt } from '../rooms';
import type { RoomArt } from '../rooms/room-art';
import { finishedRoom, roomView } from '../rooms/room-pictures';
import {
  at,
  type Box,
  box,
  clipped,
  disc,
  group,
  icon,
  line,
  oval,
  radial,
  rounded,
  shape,
  vertical,
} from '../svg';
import { cardPictureArea, type Dice, landscapes, sky, softGlow, times } from './landscapes';

/** Short names of the rooms, in the order of `roomArt`. */
const roomNames = 'living kitchen bedroom bath study shop tea ferry yard beach snow'.split(' ');
const FIRST_OUTDOORS = roomNames.indexOf('ferry');

const clamp = (value: number, low: number, high: number) => Math.min(Math.max(value, low), high);

/**
 * Returns the section of a room that a card shows: one part of the room, and a little of its
 * surroundings.
 */
function partOfRoom(room: RoomArt, partName: string, dice: Dice): Box {
  const part = room.furniture
    .flatMap(({ steps }) => steps.flat())
    .find(({ name }) => name === partName);
  if (!part)
    throw new Error(`Room ${room.id} has no part called "${partName}", which a card should show.`);
  const { area } = part;
  const width = clamp(Math.max(area.width, area.height) * dice(1.12, 1.36), 300, 560);
  const height = (width * cardPictureArea.height) / cardPictureArea.width;
  const x = area.x + (area.width - width) / 2 + dice(-20, 20);
  const y = area.y + area.height * 0.42 - height / 2 - roomView.y;
  return box(
    clamp(x, 0, roomView.width - width),
    clamp(y, 0, roomView.height - height),
    width,
    height,
  );
}

/** For each light of a scene, the colour with which everything behind the cast is multiplied. */
const tints: Partial<Record<Light, string>> = {
  dawn: '#FFE6EC',
  dusk: '#FFDAC4',
  lamp: '#F3D6D2',
  night: '#868AE0',
  grey: '#D2DEF0',
};

function lit(light: Light, scenery: string): string {
  const tint = tints[light];
  if (!tint) return scenery;
  const [red, green, blue] = [1, 3, 5].map((start) =>
    (Number.parseInt(tint.slice(start, start + 2), 16) / 255).toFixed(2),
  );
  const values = `${red} 0 0 0 0 0 ${green} 0 0 0 0 0 ${blue} 0 0 0 0 0 1 0`;
  return (
    `<filter id="light" color-interpolation-filters="sRGB"><feColorMatrix values="${values}"/></filter>` +
    group({ filter: 'url(#light)' }, scenery)
  );
}

const beams = (color: string) =>
  times(3, (index) =>
    shape(
      `M${index * 46 - 30} 0h${26 - index * 5}l170 264h-${56 - index * 10}Z`,
      vertical([
        [0, color, 0.5],
        [1, color, 0],
      ]),
    ),
  );

/** For each light of a scene, a glow that is drawn between the scenery and the cast. */
const glows: Partial<Record<Light, string>> = {
  dawn: softGlow(30, 40, 170, '#FFF0E0', 0.5),
  sun: beams('#FFF7C9'),
  dusk: softGlow(220, 110, 170, '#FFC27A', 0.3),
  lamp: softGlow(120, 150, 150, '#FFF0B8', 0.4),
  night: softGlow(120, 180, 120, '#FFE7B0', 0.4),
};

const petal = 'M0-6C6-4 6 4 0 7C-6 4-6-4 0-6Z';
const pick = <T>(list: readonly T[], index: number) => list[index % list.length] as T;

/**
 * For each kind of weather, the number of raindrops or other pieces in the air, and a function that
 * draws one of them round 0, 0.
 */
const weathers: Record<Weather, readonly [count: number, piece: (index: number) => string]> = {
  rain: [44, () => line('M3-10L-3 10', '#FFFFFF', 1.6, { opacity: 0.65 })],
  snow: [46, () => disc(0, 0, 3, '#FFFFFF', { opacity: 0.92 })],
  petals: [
    16,
    (index) => at(0, 0, shape(petal, pick(['#FFC2D6', '#FF9DBB', '#FFF0F5'], index)), index * 47),
  ],
  leaves: [
    14,
    (index) =>
      at(0, 0, shape(petal, pick(['#FFC53D', '#F58A3C', '#FFE08A'], index)), index * 61, 1.2, 0.8),
  ],
  sparks: [16, () => softGlow(0, 0, 10, '#FFEE8F') + disc(0, 0, 1.8, '#FFFDE8')],
  bubbles: [
    12,
    () =>
      disc(0, 0, 10, '#FFFFFF33', { stroke: '#FFFFFFCC', 'stroke-width': 1.4 }) +
      disc(-3.5, -4, 2.2, '#FFFFFF'),
  ],
  confetti: [
    26,
    (index) =>
      at(
        0,
        0,
        rounded(box(-4, -2, 9, 4.5), 1.5, roles[pick(brightRoles, index)].light),
        index * 53,
      ),
  ],
};

function falling(weather: Weather, dice: Dice): string {
  const [count, piece] = weathers[weather];
  return times(count, (index) => {
    // Keeps the faces clear: in the middle of the picture, pieces are drawn only above the heads.
    // Rain and snow have over 40 pieces, and fall everywhere.
    const x = ((index + dice(0, 1)) / count) * cardPictureArea.width;
    const isAside = Math.abs(x - 120) > 62 || count > 40;
    return at(x, dice(6, isAside ? 250 : 70), piece(index), 0, dice(0.6, 1.25));
  });
}

const shadowAt = (x: number, y: number, size: number) =>
  oval(
    x,
    y,
    size * 0.48,
    size * 0.11,
    radial([
      [0, colors.ink, 0.42],
      [1, colors.ink, 0],
    ]),
  );

const standing = (name: string, x: number, foot: number, size: number, mirrored = false) =>
  shadowAt(x, foot - size * 0.05, size) + icon(name, x, foot - size / 2, size, { mirrored });

/** Draws the table with a cloth on which things stand in an indoor scene without NPCs. */
function table(dice: Dice): string {
  const { light, base } = roles[pick(brightRoles, Math.floor(dice(0, 5)))];
  const top = 'M0 212Q120 184 240 212V264H0Z';
  const stripe = (path: string) => line(path, base, 9, { opacity: 0.22 });
  return (
    shape(
      top,
      vertical([
        [0, colors.cream],
        [1, light],
      ]),
    ) +
    clipped(
      top,
      times(9, (index) => stripe(`M${24 + index * 24} 190L${index * 36 - 24} 264`)),
      times(3, (index) => stripe(`M0 ${214 + index * 20}H240`)),
    )
  );
}

function stillLife([hero, second, third]: readonly string[], side: number): string {
  if (!hero) return '';
  const x = 120 + (second && !third ? 20 * side : 0);
  return [
    third ? standing(third, 120 + 78 * side, 236, 68) : '',
    standing(hero, x, 240, second ? 132 : 152),
    second ? standing(second, 120 - 72 * side, 252, 80) : '',
  ].join('');
}

/**
 * Middle and scale of each NPC, for one, two and three NPCs. The last one of a row is drawn in
 * front.
 */
const rows = [
  [[120, 1.2]],
  [
    [68, 0.98],
    [172, 0.98],
  ],
  [
    [48, 0.8],
    [192, 0.8],
    [120, 0.96],
  ],
] as const;

function portrait(people: readonly NpcId[], [prop]: readonly string[], side: number): string {
  const isAlone = people.length === 1;
  const order = people.length === 3 ? [0, 2, 1] : [0, 1];
  const busts = (rows[people.length - 1] ?? []).map(([x, scale], index) => {
    const who = npcs[people[order[index] ?? 0] as NpcId];
    const middle = x + (isAlone && prop ? 24 * side : 0);
    // The head isn't scaled together with the body. Icons are inserted as pixels in the size given
    // to `icon`, so scaling would blur them.
    return (
      at(middle - 60 * scale, 268 - 180 * scale, npcBody(who).svg, 0, scale) +
      icon(who.head, middle, 268 - 120 * scale, npcHead(who).width * scale, {
        turn: (120 - middle) / 12,
      })
    );
  });
  const held =
    prop &&
    (isAlone
      ? icon(prop, 120 - 58 * side, 210, 100, { turn: -8 * side })
      : icon(prop, 120, 228, 72));
  return busts.join('') + (held ?? '');
}

/**
 * `x`, `y` and size of the things that float in the air. `above` leaves room for the NPCs or a room
 * below them, and `alone` fills the picture.
 */
const above = [
  [56, 60, 68],
  [190, 52, 52],
  [128, 36, 40],
] as const;
const alone = [
  [100, 104, 108],
  [186, 66, 64],
  [46, 50, 48],
] as const;

function seededDice(seed: string): Dice {
  let state = [...seed].reduce((sum, letter) => Math.imul(sum, 31) + letter.charCodeAt(0), 7);
  return (low, high) => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return Math.round((low + (state / 2 ** 32) * (high - low)) * 100) / 100;
  };
}

const outline = 'M16 0H224Q240 0 240 16V248Q240 264 224 264H16Q0 264 0 248V16Q0 0 16 0Z';

/**
 * Draws a card's picture: the place in its light, the cast in front of it, and the weather over
 * everything.
 */
export function cardPicture([name, place, light, cast, weather]: CardScene): Picture {
  const dice = seededDice(name);
  const side = dice(0, 1) < 0.5 ? -1 : 1;
  const names = cast.split(' ').filter(Boolean);
  const flying = names.filter((one) => one.startsWith('^')).map((one) => one.slice(1));
  const people = names.filter((one): one is NpcId => one in npcs);
  const props = names.filter((one) => !one.startsWith('^') && !(one in npcs));
  const hasCast = people.length + props.length > 0;

  const [roomName = '', part] = place.split('/');
  const roomIndex = roomNames.indexOf(roomName);
  const room = part ? roomArt[roomIndex] : undefined;
  const land = landscapes[place];
  if (!room && !land)
    throw new Error(
      `The card "${name}" shows the unknown place "${place}". Use a landscape, or "room/part".`,
    );
  const isIndoors = room && roomIndex < FIRST_OUTDOORS;
  const spots = hasCast || (room && flying.length < 3) ? above : alone;

  const svg = clipped(
    outline,
    land
      ? sky(light, dice) + lit(light, land(dice))
      : lit(light, '<image href="cut:" width="240" height="264"/>'),
    isIndoors && people.length === 0 && hasCast ? lit(light, table(dice)) : '',
    glows[light] ?? '',
    ...flying.map((one, index) => {
      const [x, y, size] = pick<readonly [number, number, number]>(spots, index);
      return icon(one, 120 + (x - 120) * side, y, size, { turn: Math.round(dice(-10, 10)) });
    }),
    people.length > 0 ? portrait(people, props, side) : stillLife(props, side),
    weather ? falling(weather, dice) : '',
    rounded(
      cardPictureArea,
      0,
      radial(
        [
          [0.62, colors.night, 0],
          [1, colors.night, 0.26],
        ],
        0.5,
        0.5,
        0.78,
      ),
    ),
  );
  // If there are people or things in front of the room, it is out of focus.
  const cut = room && {
    from: finishedRoom(room),
    area: partOfRoom(room, part as string, dice),
    blur: hasCast ? 1.5 : 0,
  };
  return { width: cardPictureArea.width, height: cardPictureArea.height, svg, ...(cut && { cut }) };
}
