import { full, node, prefab, tabPage } from '../../../kit';

/** The page of the current room, which is loaded by itself, and of its shortcut buttons. */
export const roomView = node(
  'room_view',
  {
    pin: full,
    components: [
      ['ViewOptions', tabPage],
      [
        'AssetHolder',
        {
          assets: { build_shortcut_button: prefab('gameassets/room/build_shortcut_button') },
        },
      ],
    ],
  },
  node('room_container', { pin: full }),
  // What stands there for a room that is late.
  node('late', { pin: full }),
  node('btns', { pin: full }),
);
