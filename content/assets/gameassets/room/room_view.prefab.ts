import { ViewAnimation, ViewLayer } from '../../../../src/core/framework-enum';
import { full, node, prefab } from '../../../kit';

/** The room that the player does up. It comes by itself; here is its place and that of the prices. */
export const roomView = node(
  'room_view',
  {
    pin: full,
    components: [
      [
        'ViewOptions',
        { viewLayer: ViewLayer.Root, viewAnimation: ViewAnimation.Default, showMask: false },
      ],
      [
        'AssetHolder',
        {
          assets: { build_shortcut_button: prefab('gameassets/room/build_shortcut_button') },
        },
      ],
    ],
  },
  node('room_container', { pin: full }),
  node('btns', { pin: full }),
);
