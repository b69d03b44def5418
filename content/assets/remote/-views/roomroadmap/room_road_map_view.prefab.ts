/*
 * Lays out one page of the map as a masked scroll view whose content node starts empty, with
 * road_map_cell and the two atlases held by name on the root. The content hangs from the top of
 * the view: its anchor is its upper edge, and y 600 is half the height of 1200.
 */
import { full, node, prefab } from '../../../../kit';

const folder = 'remote/-views/roomroadmap';
const atlas = (path: string) => ({ $asset: path, type: 'atlas' }) as const;

/** A page of the map with the shops of one chapter, one below the other. */
export const chapterMapPage = node(
  'room_road_map_view',
  {
    width: 750,
    height: 1200,
    pin: { top: 0, bottom: 0 },
    components: [
      [
        'AssetHolder',
        {
          assets: {
            road_map_cell: prefab(`${folder}/road_map_cell`),
            shops: atlas(`${folder}/shops`),
            npcs: atlas('gameassets/tasknpcspine-4/npcs'),
          },
        },
      ],
    ],
  },
  node(
    'scroll_view',
    { width: 750, height: 1200, pin: full, components: [['ScrollView'], ['PLTableView']] },
    node(
      'view',
      { pin: full, components: [['Mask']] },
      node('content', { width: 750, y: 600, anchorY: 1 }),
    ),
  ),
);
