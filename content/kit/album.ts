import type { NodeData } from '../../src/engine/assets/format';
import { cardFrame } from './card';
import { full, node, type Place, ref } from './node';
import { sprite } from './picture';

export const ALBUM = 'remote/-card/cardmain';

/** A long list, whose rows a `PLTableView` creates. */
export const cardTable = (name: string, place: Place): NodeData =>
  node(
    name,
    { ...place, components: [['ScrollView'], ['PLTableView']] },
    node(
      'view',
      { width: place.width, height: place.height, pin: full, components: [['Mask']] },
      node('content', { y: (place.height ?? 0) / 2, anchorY: 1, width: place.width }),
    ),
  );

/**
 * Three cards fanned out like in a hand, with the golden one in front. They show the covers of the
 * groups in `groupIds`.
 */
export const cardFan = (name: string, groupIds: readonly number[], place: Place): NodeData =>
  node(
    name,
    place,
    ...[-1, 1, 0].map((side, type) =>
      sprite(
        `fan_${type}`,
        cardFrame(`card_bg_${type}`),
        { x: side * 150, y: side ? -18 : 0, angle: side * -13, scale: side ? 0.9 : 1 },
        sprite('art', `remote/-card/art/cover_${groupIds[type]}`, {
          width: 178,
          height: 196,
          y: 37,
        }),
        ...(type ? [sprite('trim', cardFrame(`card_trim_${type}`))] : []),
        ...Array.from({ length: type * 2 + 1 }, (_, moon) =>
          sprite('moon', cardFrame('moon_real'), { x: (moon - type) * 32, y: -102, scale: 1.15 }),
        ),
      ),
    ),
  );

/** A view without a window's panel. Its children are placed directly on the dimmed screen. */
export const viewWithoutPanel = (
  name: string,
  hideWhenClickMask: boolean,
  ...children: NodeData[]
): NodeData =>
  node(
    name,
    {
      pin: full,
      components: [
        [
          'ViewOptions',
          {
            viewAnimationNode: ref(`${name}/scene`),
            maskOpacity: 214,
            destroyWhenClose: true,
            hideWhenClickMask,
          },
        ],
      ],
    },
    node('scene', {}, ...children),
  );
