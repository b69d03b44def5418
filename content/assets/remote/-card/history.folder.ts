/*
 * Builds the views for past seasons: a card for one season, a window with a row of such cards, and
 * a window with the groups of one season. Both windows are empty frames that carry the prefab for
 * their entries.
 */
import {
  card,
  label,
  node,
  prefab,
  pressable,
  progressBar,
  row,
  window,
  withAssets,
} from '../../../kit';
import { ALBUM, cardTable } from '../../../kit/album';
import { emptySprite } from '../../../kit/card';

/**
 * Spread first into the options of both windows, which then add their own title and height.
 */
const look = {
  role: 'honey',
  width: 690,
  titleWidth: 400,
  view: { destroyWhenClose: true },
} as const;

/**
 * Two season cards of 290 with a gap of 24 are 604 wide and fit the window of 690; three wouldn't.
 * The group table keeps the width of 720 that its rows need, and the scale of 0.9 brings it down
 * to 648.
 */
export const history = {
  'season.prefab': card(
    'season',
    pressable({ width: 290, height: 400 }),
    emptySprite('cover', { width: 256, height: 268, y: 50 }),
    label('season_name', { key: 'tab_card', size: 34, y: -114, width: 256 }),
    progressBar('progress_bar', { width: 230, y: -160 }),
  ),
  'card_history_view.prefab': withAssets(
    { season: prefab('remote/-card/history/season') },
    window(
      'card_history_view',
      { ...look, title: 'album_history', height: 560 },
      row('seasons', { y: -10, gap: 24 }),
    ),
  ),
  'card_group_history_view.prefab': withAssets(
    { card_group_cell: prefab(`${ALBUM}/card_group_cell`) },
    window(
      'card_group_history_view',
      { ...look, titleKey: 'tab_card', height: 720 },
      node(
        'groups',
        { y: -14, scale: 0.9 },
        cardTable('group_table_view', { width: 720, height: 660 }),
      ),
    ),
  ),
};
