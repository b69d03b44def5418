import { heading, label, node, prefab, scrollArea, window, withAssets } from '../../../../kit';

const grid = { type: 'grid', columns: 4, spacingX: 16, spacingY: 26, alignY: 'top' } as const;

const view = window(
  'theme_view',
  { title: 'theme_title', width: 690, height: 840 },
  heading('boards_title', 'framed-picture', { text: 'theme_boards', x: -300, y: 296, anchorX: 0 }),
  // The list shows three boards and the edge of a fourth, so that players see that it scrolls.
  scrollArea('boards_scroll', {
    x: 15,
    y: 148,
    width: 630,
    height: 224,
    horizontal: true,
    gap: 10,
  }),
  heading('people_title', 'speech-balloon', { text: 'theme_people', x: -300, y: -8, anchorX: 0 }),
  label('people_note', {
    size: 24,
    look: 'soft',
    align: 'right',
    x: 300,
    y: -8,
    anchorX: 1,
    width: 330,
  }),
  node('people', { y: -206, width: 600, height: 320, components: [['Layout', grid]] }),
);

/** Lets the player choose the board's theme, and the NPCs who place orders. */
export const themeView = withAssets(
  {
    theme_board: prefab('remote/-views/theme/theme_board'),
    theme_to_win: prefab('remote/-views/theme/theme_to_win'),
    theme_npc: prefab('remote/-views/theme/theme_npc'),
    npcs: { $asset: 'gameassets/tasknpcspine-4/npcs', type: 'atlas' },
  },
  view,
);
