/*
 * Checks how an asset's path is split into bundle, inner path and priority, and which paths have
 * no bundle.
 */
import { expect, test } from 'vitest';
import { bundlePath } from './bundle-path';

// Only the bundle's own folder sets the priority. The "-001" in the fifth path ends a grouping
// folder, and "passcard" has no number, so the priority is 1.
test.each([
  ['gameassets/common-5/common', 'gameassets_common5', 'common', 5],
  ['gameassets/loading/Christmas', 'gameassets_loading', 'Christmas', 1],
  ['gameassets/-views/board-2/cells/anim', 'gameassets_views_board2', 'cells/anim', 2],
  ['remote/-cup/-audio/1450001/cup', 'remote_cup_audio_1450001', 'cup', 1],
  [
    'remote/-passCard/-balloonPassCard-001/passcard/audio/pb_cat_fly',
    'remote_passcard_balloonpasscard001_passcard',
    'audio/pb_cat_fly',
    1,
  ],
  ['i18n/zh/label/i18n_zh', 'i18n_zh', 'label/i18n_zh', 1],
])('%s belongs to the bundle %s', (path, bundle, inside, priority) => {
  expect(bundlePath(path)).toMatchObject({ bundle, inside, priority });
});

test.each(['', 'gameassets/x', 'gameassets/-views/x', 'textures/common/x'])(
  '"%s" belongs to no bundle',
  (path) => {
    expect(bundlePath(path)).toBeNull();
  },
);
