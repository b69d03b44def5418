import { ViewAnimation, ViewLayer } from '../../../../../src/core/framework-enum';
import type { NodeData } from '../../../../../src/engine/assets/format';
import type { NpcId } from '../../../../art/npc';
import { peopleAtStall } from '../../../../art/stall';
import {
  card,
  full,
  label,
  node,
  type Place,
  plate,
  pressable,
  sentence,
  sprite,
} from '../../../../kit';

const own = (picture: string): string => `gameassets/-views/story/story#${picture}`;

const backdrop = (picture: string): NodeData =>
  sprite('backdrop', picture, { width: 900, height: 1760, components: [['Backdrop']] });
const lane = 'gameassets/lane/lane';
const room = 'gameassets/-views/story/empty_room';

/**
 * Somebody close to us, cut off below the chest: the words stand before that. The pictures are
 * those of the loading screen, which are here already.
 */
function person(id: NpcId, x: number, y: number, width: number): NodeData {
  const size = peopleAtStall.find((one) => one.id === id)?.size ?? width;
  const part = (name: string) => `gameassets/loading/people#${id}/${name}`;
  return node(
    id,
    { x, y, scale: width / size },
    sprite('body', part('body')),
    sprite('head', part('head'), { y: size * 0.25 }),
  );
}
const prop = (picture: string, place: Place): NodeData => sprite(picture, own(picture), place);

/** Those of `cast` come up from below one after the other, counted from the screen's foot. */
const page = (index: number, behind: readonly NodeData[], ...cast: readonly NodeData[]): NodeData =>
  node(
    `page_${index}`,
    { pin: full, active: false },
    ...behind,
    node('cast', { pin: { bottom: 0, centerX: 0 } }, ...cast),
  );

export const story = node(
  'story_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        // Above the lane, which is made ready behind it.
        { viewLayer: ViewLayer.Top, viewAnimation: ViewAnimation.Default, showMask: false },
      ],
      ['TouchBlocker'],
    ],
  },
  page(
    0,
    [backdrop(lane), sprite('house', 'gameassets/lane/house', { x: 96, y: 250, scale: 1.2 })],
    prop('luggage', { x: 196, y: 330, angle: -6 }),
    person('npc1', -120, 400, 324),
    prop('key', { x: 96, y: 470, angle: 14 }),
  ),
  page(
    1,
    [backdrop(room)],
    prop('crate', { x: 250, y: 330, scale: 1.2 }),
    prop('crate', { x: 200, y: 500, angle: 4 }),
    person('npc1', -60, 400, 324),
    prop('broom', { x: -272, y: 380, scale: 1.1, angle: 14 }),
  ),
  page(
    2,
    [backdrop(room), prop('door', { x: 120, y: 40, scale: 1.05 })],
    person('npc3', -236, 440, 252),
    person('npc5', 236, 440, 252),
    person('npc4', 0, 420, 288),
    prop('bouquet', { x: -232, y: 330 }),
    prop('pie', { x: 0, y: 312, scale: 1.15 }),
    prop('teapot', { x: 232, y: 326 }),
  ),
  page(
    3,
    [backdrop(lane), prop('house/new', { y: 290, scale: 1.3 })],
    person('npc8', -278, 400, 204),
    person('npc3', 278, 400, 204),
    person('npc4', -168, 396, 234),
    person('npc5', 168, 396, 234),
    person('npc1', 0, 390, 276),
  ),
  node(
    'petals',
    { pin: full },
    ...[0, 1, 2, 3, 4].map((index) => sprite(`petal_${index}`, own('blossom'), { active: false })),
  ),
  card(
    'caption',
    { width: 694, height: 206, pin: { bottom: 44, centerX: 0, safeArea: true } },
    label('words', { key: 'story_1', size: 34, lines: 2, width: 640, y: 20 }),
    sentence('next', { text: 'story_next', size: 22, look: 'soft', x: 252, y: -74 }),
  ),
  plate(
    'skip_btn',
    'pill/white',
    { ...pressable({ width: 128, height: 64, pin: { top: 96, right: 28, safeArea: true } }) },
    label('label', { text: 'story_skip', size: 27, look: 'soft' }),
  ),
);
