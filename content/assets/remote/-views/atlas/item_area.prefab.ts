/*
 * Lays out one chain of the collection as a card with a title, a score and a grid of items. The
 * card is anchored at its top and its parts are pinned there, so a new height extends it downwards
 * without moving them.
 */
import { card, label, node, prefab, sprite, textPill } from '../../../../kit';

/**
 * Five items of 111 with four gaps of 18 need 627, which is exactly the width of `items`.
 */
const items = {
  type: 'grid',
  columns: 5,
  spacingX: 18,
  spacingY: 10,
  alignX: 'left',
  alignY: 'top',
} as const;

/** One chain in the collection. Code sets its height, which depends on the number of items. */
export const collectionChain = card(
  'item_area',
  {
    width: 694,
    height: 392,
    anchorY: 1,
    components: [
      ['AssetHolder', { assets: { atlas_item: prefab('remote/-views/atlas/atlas_item') } }],
    ],
  },
  label('title', {
    key: 'chain_flower',
    size: 36,
    align: 'left',
    width: 400,
    pin: { top: 34, left: 36 },
  }),
  node(
    'score',
    { width: 104, height: 36, pin: { top: 38, right: 32 } },
    textPill('count_mark', { role: 'grape', width: 92, x: 4 }),
    label('count', { string: '3/8', size: 25, look: 'pale', x: 4 }),
    sprite('complete', 'badge/tick', { x: -56 }),
  ),
  node('items', {
    width: 627,
    pin: { top: 106, centerX: 0 },
    components: [['Layout', items]],
  }),
);
