/*
 * Builds the two windows that explain the album: one introduces the permanent cards or a season
 * and also sums up a finished season, the other is a short guide in three pages. Both have the
 * same scene at the top. Their alternatives are all built in advance and lie on top of each other,
 * so showing one means hiding the rest.
 */
import { albumScene } from '../../../art/cards/album';
import {
  animatedNpc,
  button,
  chest,
  icon,
  label,
  node,
  row,
  sentence,
  sprite,
  sunkenPanel,
  window,
} from '../../../kit';
import { cardFan } from '../../../kit/album';
import { type AlbumGroup, mainGroups, seasons } from '../../../tables/card-albums';

/**
 * Shared by both windows, which are therefore destroyed when they close and start afresh the next
 * time.
 */
const view = { destroyWhenClose: true };
/**
 * Only the height differs between the windows; the picture is this folder's `scene.picture`.
 */
const scene = (y: number) => sprite('scene', 'remote/-card/introduce/scene', { y });

/**
 * Takes the groups at positions 0, 3 and 2, in the order of the fan. A missing group gives 0, so
 * the fan still gets three numbers: with two groups they are the first id, 0 and 0.
 */
const fanOf = (name: string, groups: readonly AlbumGroup[]) =>
  cardFan(
    name,
    [0, 3, 2].map((index) => groups[index]?.id ?? 0),
    { scale: 0.82, y: -16 },
  );

/**
 * Panels 108 high at steps of 120 leave a gap of 12. The text starts at x -196 and ends at 284,
 * inside the panel's edge at 305.
 */
const point = (picture: string, text: string, index: number) =>
  sunkenPanel(
    `point_${index}`,
    { width: 610, height: 108, y: -index * 120 },
    icon('icon', picture, 68, { x: -250 }),
    sentence('words', { text, size: 27, align: 'left', anchorX: 0, x: -196, width: 480 }),
  );

/**
 * Each pair is an icon and a text key, and its position sets both the height and the name, from
 * `point_0` on. All lists start at y 30, in the same place.
 */
const points = (name: string, ...all: (readonly [picture: string, text: string])[]) =>
  node(name, { y: 30 }, ...all.map(([picture, text], index) => point(picture, text, index)));

/**
 * The names continue after the heading `match_end_1`, so index 0 gives `match_end_2`. `count` is
 * the name of the number's label, not its text, which is left empty here.
 */
const total = (index: number, picture: string, text: string, count: string) =>
  sunkenPanel(
    `match_end_${index + 2}`,
    { width: 610, height: 84, y: -index * 94 - 10 },
    icon('icon', picture, 60, { x: -250 }),
    label('words', { text, size: 29, align: 'left', anchorX: 0, x: -196, width: 340 }),
    label(count, { size: 40, look: 'honey', x: 226, width: 130 }),
  );

/**
 * There are three sets of content below the scene, and a fan for the main cards and for each
 * season in one spot. The buttons overlap too: `reward_btn` is in the middle, across the pair at
 * -150 and 150, so it is an alternative to them. The ids in `seasons` become part of the fans'
 * names.
 */
const cardIntroduceView = window(
  'card_introduce_view',
  { titleKey: 'tab_card', titleWidth: 400, role: 'grape', width: 690, height: 920, view },
  scene(278),
  node(
    'fans',
    { y: 278 },
    fanOf('fan_main', mainGroups),
    ...seasons.map(({ id, groups }) => fanOf(`fan_${id}`, groups)),
  ),
  points(
    'main_box_prompt_container',
    ['flower-playing-cards', 'album_main_1'],
    ['house', 'album_main_2'],
    ['wrapped-gift', 'album_main_3'],
  ),
  points(
    'match_box_prompt_container',
    ['flower-playing-cards', 'album_season_1'],
    ['crown', 'album_season_2'],
    ['gem-stone', 'album_season_3'],
  ),
  node(
    'match_over_prompt_container',
    {},
    label('match_end_1', { text: 'album_season_over', size: 34, y: 70, width: 600 }),
    total(0, 'flower-playing-cards', 'album_total_cards', 'card_count'),
    total(1, 'sports-medal', 'album_total_groups', 'group_count'),
    total(2, 'gem-stone', 'album_total_diamonds', 'reward_count'),
  ),
  button('collect_btn', { text: 'album_go_collect', role: 'sky', x: -150, y: -344 }),
  button('stay_btn', { text: 'album_look', x: 150, y: -344 }),
  button('reward_btn', { text: 'album_claim', y: -344 }),
);

/**
 * Has no position, so it stays in the middle of page 1, between the chest at -170 and the fan at
 * 176.
 */
const arrow = icon('arrow', 'sparkles', 72);
/**
 * The offset of -84 cancels the 84 of the `pages` node, so positions inside a page count from the
 * middle of the window. The number selects the texts as well: page 2 uses `album_how_2` and
 * `album_how_2_note`. The type of `picture` is taken from the children that `node` accepts.
 */
const page = (index: number, ...picture: Parameters<typeof node>[2][]) =>
  node(
    `page_${index}`,
    { y: -84 },
    node('picture', { y: 186 }, ...picture),
    label('heading', { text: `album_how_${index}`, size: 40, y: -40, width: 600 }),
    sentence('words', {
      text: `album_how_${index}_note`,
      size: 27,
      look: 'soft',
      lines: 2,
      y: -122,
      width: 590,
    }),
  );

/**
 * All pages are children of `pages` at the same spot. The page number has no text in the prefab,
 * and the button's label has its own name, `next_label`, so its words can change on the way
 * through.
 */
const cardIntroView = window(
  'card_intro_view',
  { title: 'album_how', titleWidth: 400, role: 'sky', width: 690, height: 760, view },
  scene(198),
  node(
    'pages',
    { width: 640, height: 516, y: 84 },
    page(
      1,
      chest('box', { role: 'sky', x: -170, y: -20, scale: 0.8 }),
      arrow,
      cardFan('fan', [1330002, 1330005, 1330004], { x: 176, y: -10, scale: 0.5 }),
    ),
    page(2, cardFan('fan', [1330006, 1330007, 1330003], { scale: 0.82, y: -6 })),
    page(
      3,
      row(
        'friends',
        { y: -154, gap: 70, scale: 1.3 },
        animatedNpc('giver', 'npc2'),
        icon('gift', 'love-letter', 84, { y: 70 }),
        animatedNpc('taker', 'npc3'),
      ),
    ),
  ),
  label('page_number', { size: 24, look: 'soft', y: -196 }),
  button('next_btn', { key: 'album_next', labelName: 'next_label', y: -276 }),
);

/**
 * The key `scene.picture` is also used outside this folder, by the window for card packs, so its
 * path has to stay.
 */
export const introductions = {
  'scene.picture': albumScene,
  'card_introduce_view.prefab': cardIntroduceView,
  'card_intro_view.prefab': cardIntroView,
};
