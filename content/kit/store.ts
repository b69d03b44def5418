import type { NodeData } from '../../src/engine/assets/format';
import { stillNpc } from './lane';
import { row } from './list';
import { node, type Place, withComponent } from './node';
import { icon, plate, sprite } from './picture';
import { label } from './text';

export const STORE = 'remote/-views/store';

export const storeAtlas = { $asset: `${STORE}/store`, type: 'atlas' } as const;
const npcs = { $asset: 'gameassets/tasknpcspine-4/npcs', type: 'atlas' } as const;

/**
 * Background and NPC of a banner in the store, 694 × 270. `OfferScene` sets their look. Texts begin
 * at x = −110.
 */
export const bannerScene = (place: Place, ...children: NodeData[]): NodeData =>
  node(
    'scene',
    withComponent({ width: 694, height: 270, ...place }, 'AssetHolder', {
      assets: { store: storeAtlas, npcs },
    }),
    sprite('ground', `${STORE}/store#banner/grape`),
    stillNpc('npc', 'npc2', { x: -238, y: 8, scale: 1.5 }),
    icon('emblem', `${STORE}/store#emblem/gift`, 96, { x: -166, y: -72, angle: -12 }),
    ...children,
  );

/**
 * Up to five tiles in a row, from the left, for the rewards or the rights that an offer includes.
 */
export const bannerTiles = (place: Place): NodeData =>
  row(
    'tiles',
    { gap: 5, align: 'left', x: -110, anchorX: 0, width: 440, height: 92, ...place },
    ...[0, 1, 2, 3, 4].map((index) =>
      plate(
        `tile_${index}`,
        'tile/reward',
        { width: 84, height: 92 },
        icon('picture', 'gem-stone', 60, { y: 9 }),
        label('text', { string: '×10', size: 25, look: 'number', y: -28, width: 82 }),
      ),
    ),
  );
