import { ViewAnimation } from '../../../../../src/core/framework-enum';
import {
  closeButton,
  column,
  full,
  node,
  plate,
  prefab,
  progressBar,
  ref,
  titleRibbon,
} from '../../../../kit';

/** Height of five lines, which fit on every screen without scrolling. */
const rows = 5 * 112 + 4 * 10;
const height = rows + 236;

/**
 * The window in which players build objects. It covers only the lower part of the screen, so that
 * the room stays visible.
 */
export const buildRoomView = node(
  'build_room_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        {
          viewAnimation: ViewAnimation.DownUpSlide,
          viewAnimationNode: ref('container'),
          maskOpacity: 110,
          hideWhenClickMask: true,
        },
      ],
      [
        'AssetHolder',
        {
          assets: {
            build_room_item: prefab('gameassets/-views/buildroom/build_room_item'),
            reward_box: prefab('gameassets/-views/buildroom/reward_box'),
          },
        },
      ],
    ],
  },
  node(
    'container',
    { width: 738, height, pin: { bottom: 0, centerX: 0, safeArea: true } },
    plate('sheet', 'window/page', {
      pin: { top: 0, right: 0, bottom: -120, left: 0 },
      components: [['TouchBlocker']],
    }),
    progressBar('room_progress', { width: 600, y: height / 2 - 162 }),
    node('reward_box_node', { y: height / 2 - 114 }),
    column('rows', { width: 674, height: rows, gap: 10, y: -height / 2 + rows / 2 + 28 }),
    titleRibbon('ribbon', { text: 'UI_build_room_title', y: height / 2 + 2 }),
    closeButton({ x: 326, y: height / 2 - 12 }),
  ),
);
