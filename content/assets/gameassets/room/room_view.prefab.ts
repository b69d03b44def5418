import { full, node, prefab, tabPage } from '../../../kit';

/** The page for the current room and its build buttons. The room itself is loaded separately. */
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
  // Shows the placeholder for a room that is still loading.
  node('late', { pin: full }),
  node('btns', { pin: full }),
);
