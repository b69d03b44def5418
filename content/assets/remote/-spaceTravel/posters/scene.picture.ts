/*
 * Paints the poster scene of the space event, from the sky at the back to the pilot in front.
 */
import { eventScene } from '../../../../art/event-scene';
import { moonGround, planets, starrySky } from '../../../../art/space';
import { at, disc, icon, line, radial } from '../../../../art/svg';

/**
 * Almost clear up to 70% of the radius, then denser towards the rim, so the face stays visible.
 */
const glass = radial([
  [0.7, '#CFEFFF', 0.08],
  [1, '#CFEFFF', 0.5],
]);

/** The penguin in a glass helmet who pilots the ship. */
const pilot = [
  icon('penguin', 352, 196, 180),
  disc(346, 158, 70, glass, { stroke: '#FFFFFF', 'stroke-width': 4, 'stroke-opacity': 0.8 }),
  line('M296 136Q306 108 334 102', '#FFFFFF', 6, { opacity: 0.8 }),
];

export const scene = eventScene(
  starrySky(666, 340),
  at(548, 112, planets.saturn, 0, 0.8),
  moonGround(666, 250),
  ...pilot,
);
