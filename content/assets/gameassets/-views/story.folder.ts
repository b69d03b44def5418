import { ViewAnimation, ViewLayer } from '../../../../src/core/framework-enum';
import type { NodeData } from '../../../../src/engine/assets/format';
import type { NpcId } from '../../../art/npc';
import { npcsAtStall } from '../../../art/stall';
import { emptyRoom, firstPagePictures, laterPagePictures } from '../../../art/story';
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
} from '../../../kit';

const folder = 'gameassets/-views/story';
const first = (picture: string): string => `${folder}/first_page#${picture}`;
const later = (picture: string): string => `${folder}/later_pages#${picture}`;
/** Picture of a character. The loading screen uses the same pictures. */
const people = (picture: string): string => `gameassets/loading/people#${picture}`;

const backdrop = (picture: string): NodeData =>
  sprite('backdrop', picture, { width: 900, height: 1760, components: [['Backdrop']] });
const lane = 'gameassets/lane/lane';
const room = `${folder}/empty_room`;

/**
 * A character in the foreground. The lower part of the body is missing, because the text covers it.
 */
function person(id: NpcId, x: number, y: number, width: number, from = people): NodeData {
  const size = npcsAtStall.find((one) => one.id === id)?.size ?? width;
  return node(
    id,
    { x, y, scale: width / size },
    sprite('body', from(`${id}/body`)),
    sprite('head', from(`${id}/head`), { y: size * 0.25 }),
  );
}
const prop = (picture: string, place: Place): NodeData => sprite(picture, later(picture), place);

/**
 * One page of the story. The nodes in `cast` rise from below, one after the other. Their `y` is
 * measured from the lower edge of the screen.
 */
const page = (index: number, behind: readonly NodeData[], ...cast: readonly NodeData[]): NodeData =>
  node(
    `page_${index}`,
    { pin: full, active: false },
    ...behind,
    node('cast', { pin: { bottom: 0, centerX: 0, safeArea: true } }, ...cast),
  );

export const story = {
  'first_page.atlas': firstPagePictures,
  'later_pages.atlas': laterPagePictures,
  'empty_room.picture': emptyRoom(),

  'story_view.prefab': node(
    'story_view',
    {
      pin: full,
      components: [
        [
          'ViewOptions',
          // The story covers the lane, which loads behind it.
          { viewLayer: ViewLayer.Top, viewAnimation: ViewAnimation.Default, showMask: false },
        ],
        ['TouchBlocker'],
      ],
    },
    node(
      'pages',
      { pin: full },
      page(
        0,
        [backdrop(lane), sprite('house', 'gameassets/lane/house', { x: 96, y: 250, scale: 1.2 })],
        sprite('luggage', first('luggage'), { x: 196, y: 330, angle: -6 }),
        person('npc1', -120, 400, 324, first),
        sprite('key', first('key'), { x: 96, y: 470, angle: 14 }),
      ),
    ),
    node(
      'petals',
      { pin: full },
      ...[0, 1, 2, 3, 4].map((index) =>
        sprite(`petal_${index}`, first('blossom'), { active: false }),
      ),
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
    node('sound', { components: [['AudioSource']] }),
  ),

  /** These pages load while the player reads the first one. */
  'later_pages.prefab': node(
    'later_pages',
    { pin: full },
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
  ),
};
