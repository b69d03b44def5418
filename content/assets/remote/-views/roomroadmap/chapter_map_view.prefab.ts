/*
 * Lays out the full screen map of the lane: backdrop, paged area, awning with title, and a bar for
 * the chapter buttons. The order sets what covers what, and `unlock_mask` comes last so that, once
 * active, it blocks touches on everything under it. `content` and `item_layout` start empty, and
 * the prefabs for rooms and chapter buttons are attached as assets.
 */
import { ViewAnimation } from '../../../../../src/core/framework-enum';
import {
  awningWings,
  closeButton,
  full,
  label,
  mirrorWings,
  node,
  plate,
  prefab,
  sprite,
} from '../../../../kit';
import { backdrop } from './map_backdrop.picture';

const folder = 'remote/-views/roomroadmap';
/** Height of the part above the map, and of the bar below it. */
const roof = 58;
/**
 * The bar is made 120 taller than this and pushed 120 below the safe area, so it also fills the
 * space under that area. The paged area stops at 198, 16 lower than the bar's top at 214, so no
 * gap shows between them.
 */
const foot = 214;

/** Map of the lane with all its rooms. Each chapter has a page, and a button in the bar below. */
export const laneMapView = node(
  'chapter_map_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        {
          viewAnimation: ViewAnimation.Default,
          maskOpacity: 0,
          showSnapshot: true,
          destroyDelay: 5,
        },
      ],
      ['TouchBlocker'],
      [
        'AssetHolder',
        {
          assets: {
            room_road_map_view: prefab(`${folder}/room_road_map_view`),
            chapter_item: prefab(`${folder}/chapter_item`),
            npcs: { $asset: 'gameassets/tasknpcspine-4/npcs', type: 'atlas' },
          },
        },
      ],
    ],
  },
  ...mirrorWings(`${folder}/map_backdrop`, backdrop.width),
  sprite('lane', `${folder}/map_backdrop`),
  node(
    'area_layout',
    {
      pin: { top: roof + 112, right: 0, bottom: foot - 16, left: 0, safeArea: true },
      components: [['PageView']],
    },
    node('content', { pin: full }),
  ),
  ...awningWings('rose', roof),
  sprite(
    'awning',
    'awning/rose',
    { pin: { top: roof, centerX: 0, safeArea: true } },
    plate(
      'ribbon',
      'ribbon/plate-rose',
      { width: 330, height: 84, y: 22 },
      label('title', { key: 'chapter_1050001', look: 'rose', size: 48, width: 270, y: 5 }),
    ),
    closeButton({ x: 326, y: 32 }),
  ),
  plate(
    'bottom_bg',
    'tabs/bar',
    { height: foot + 120, pin: { right: 0, bottom: -120, left: 0, safeArea: true } },
    node('item_layout', { y: 72 }),
  ),
  node('unlock_mask', { pin: full, active: false, components: [['TouchBlocker']] }),
);
