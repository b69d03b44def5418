import { full, node, plate, prefab, ref, scrollArea } from '../../../../../kit';

/**
 * List of the items that wait for a free cell. It opens below its button in the strip, and its
 * height depends on the number of items.
 */
export const unclaimedItemListView = node(
  'unclaimed_item_list_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewAnimationNode: ref('panel'), maskOpacity: 50, hideWhenClickMask: true },
      ],
      [
        'AssetHolder',
        {
          assets: {
            unclaimed_item: prefab('gameassets/-views/task-3/unclaimed/unclaimed_item'),
          },
        },
      ],
    ],
  },
  plate(
    'panel',
    'card/white',
    { width: 128, height: 400, anchorY: 1, components: [['TouchBlocker']] },
    scrollArea('scroll', { width: 112, height: 380, gap: 8, pin: { top: 10, bottom: 14 } }),
  ),
);
