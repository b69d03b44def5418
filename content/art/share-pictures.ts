import { chapters } from '../tables/rooms';
import { laneBackdrop } from './backdrop';
import { albumWall } from './cards/album';
import { cardFrames, cardSize } from './cards/frames';
import { backdropSize } from './event-scene';
import { logo } from './logo';
import { type NpcId, npcBody, npcs } from './npc';
import { colors } from './palette';
import type { Picture, Pictures } from './picture';
import { roomArt } from './rooms';
import { finishedRoom } from './rooms/room-pictures';
import { at, type Box, box, icon, rounded } from './svg';
import { workshopHall } from './workshop';

/** Size of a shared picture. Chats show it in the ratio 5 : 4. */
const width = 750;
const height = 600;

/**
 * Makes a picture from a section of a larger one, with a white frame and with `front` drawn over
 * it.
 */
const framed = (from: Picture, area: Box, ...front: readonly string[]): Picture => ({
  width,
  height,
  cut: { from, area, blur: 0 },
  svg: [
    `<image href="cut:" width="${width}" height="${height}"/>`,
    ...front,
    rounded(box(0, 0, width, height), 36, 'none', { stroke: colors.white, 'stroke-width': 30 }),
  ].join(''),
});

const title = logo();
const bigLogo = at(60, 40, title.svg, 0, 0.9);
const smallLogo = at(36, 34, title.svg, 0, 0.42);

/** Draws an NPC who stands on the picture's lower edge. */
function neighbour(id: NpcId, x: number, size = 220): string {
  const scale = size / 120;
  const figure = at(x - size / 2, height - 170 * scale, npcBody(npcs[id]).svg, 0, scale);
  return figure + icon(npcs[id].head, x, height - 110 * scale, size);
}

const card = (type: number, x: number, y: number, turn: number, emblem: string): string => {
  const face = cardFrames[`card_bg_${type}`]?.svg + icon(emblem, cardSize.width / 2, 112, 150);
  return at(x, y, at(-cardSize.width / 2, -cardSize.height / 2, face), turn, 1.15);
};

const lane = laneBackdrop();
const street = box(0, 220, 900, 720);
const mainRooms = roomArt.filter(({ id }) => chapters.some(({ rooms }) => rooms.includes(`${id}`)));

/**
 * The pictures that chats show with a message from the game. `sharePictureUrl` is called with these
 * names.
 */
export const sharePictures: Pictures = {
  'fenxiang1.jpg': framed(
    lane,
    street,
    bigLogo,
    neighbour('npc2', 165, 190),
    neighbour('npc3', 585, 190),
    neighbour('npc1', 375, 200),
  ),
  'zhifu.png': framed(
    lane,
    street,
    smallLogo,
    neighbour('npc1', 230, 260),
    icon('gem-stone', 530, 400, 280, { turn: 10 }),
  ),
  'card/card_share.jpg': framed(
    albumWall,
    box(125, 0, 850, 680),
    card(0, 180, 380, -14, 'teapot'),
    card(1, 570, 380, 14, 'bouquet'),
    card(2, 375, 345, 0, 'wrapped-gift'),
    smallLogo,
  ),
  'workshop/workshop_share.jpg': framed(
    { ...backdropSize, svg: workshopHall.join('') },
    box(0, 20, 900, 720),
    icon('teddy-bear', 150, 480, 190, { turn: -8 }),
    icon('locomotive', 605, 480, 190),
    icon('woman-fairy', 375, 400, 320),
    smallLogo,
  ),
  ...Object.fromEntries(
    mainRooms.map((room) => [
      `room/${room.id}.png`,
      framed(finishedRoom(room), box(0, 260, width, height), smallLogo),
    ]),
  ),
};
