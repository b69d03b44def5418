/*
 * Builds a full-screen story from a lane backdrop, a pile of photos and a caption with one dot per
 * page. The pile starts empty, and `story_photo` is held as an asset for filling it. The backdrop
 * covers the screen, so the view needs no mask. The order of the children matters: the fireworks
 * play above the photos and the caption, and the skip button stays above the fireworks. `go_btn`
 * starts inactive below the caption. The six dots need 6 * 16 + 5 * 12 = 156 of the row's 200.
 */
import { ViewAnimation } from '../../../../../src/core/framework-enum';
import { colors, roles } from '../../../../art/palette';
import {
  card,
  full,
  label,
  node,
  plate,
  prefab,
  pressable,
  row,
  sentence,
  sprite,
} from '../../../../kit';

/** Numbers of the pages. No story has more than six. */
const pages = [1, 2, 3, 4, 5, 6];
/**
 * Refers to the skeleton by its path. `as const` keeps `type` as the literal 'skeleton' instead of
 * a plain string.
 */
const fireworks = { $asset: 'gameassets/room/fireworks', type: 'skeleton' } as const;

/** The story of a chapter: a pile of photos in the lane, with a text for the topmost photo. */
export const chapterStoryView = node(
  'chapter_story_view',
  {
    pin: full,
    components: [
      ['ViewOptions', { viewAnimation: ViewAnimation.Default, showMask: false }],
      ['TouchBlocker'],
      [
        'AssetHolder',
        { assets: { story_photo: prefab('remote/-views/chapterstory/story_photo') } },
      ],
    ],
  },
  sprite('backdrop', 'gameassets/lane/lane', {
    width: 900,
    height: 1760,
    components: [['Backdrop']],
  }),
  plate('veil', 'plain', { pin: full, color: colors.cream, opacity: 110 }),
  node(
    'content',
    { y: -20 },
    sprite('glow', 'glow', { y: 110, width: 1200, height: 1200, color: '#FFF3C8', opacity: 220 }),
    node('pile', { y: 110 }),
    sprite(
      'ribbon',
      'ribbon/rose-320',
      { y: 492, scale: 1.08 },
      label('title', { key: 'chapter_1050001', look: 'rose', size: 44, width: 280, y: 5 }),
      plate(
        'chapter_mark',
        'pill/white',
        { width: 150, height: 42, y: 62 },
        label('chapter', { key: 'chapter_ending', size: 26, look: 'soft', width: 130 }),
      ),
    ),
    card(
      'caption',
      { width: 694, height: 216, y: -364 },
      label('words', { key: 'story_1', size: 34, lines: 2, width: 640, y: 26 }),
      row(
        'dots',
        { width: 200, height: 16, gap: 12, y: -58 },
        ...pages.map((page) =>
          sprite(`dot_${page}`, 'disc', { width: 16, height: 16, color: roles.rose.base }),
        ),
      ),
      sentence('next', { text: 'story_next', size: 22, look: 'soft', x: 252, y: -60 }),
    ),
    plate(
      'go_btn',
      'button/jade-104',
      pressable({ width: 320, height: 104, y: -546, active: false }),
      label('go_text', { key: 'chapter_begin', look: 'jade', size: 44, width: 270, y: 5 }),
    ),
  ),
  node('fireworks', { components: [['Skeleton', { data: fireworks }]] }),
  plate(
    'skip_btn',
    'pill/white',
    pressable({ width: 128, height: 64, pin: { top: 96, right: 28, safeArea: true } }),
    label('label', { text: 'story_skip', size: 27, look: 'soft' }),
  ),
);
