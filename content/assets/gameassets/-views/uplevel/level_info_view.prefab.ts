/*
 * Builds the window with the player's level, a progress bar and a well for rewards, then wraps it
 * to attach the reward prefab. `reward_layout` is empty here and is filled while the game runs.
 * `summit` has nearly the same position in the well and starts inactive, as an alternative to the
 * rewards.
 */
import {
  iconOnDisc,
  label,
  node,
  prefab,
  progressBar,
  sentence,
  sprite,
  sunkenPanel,
  window,
  withAssets,
} from '../../../../kit';

/** Shows the experience that the next level needs, and its rewards. */
const view = window(
  'level_info_view',
  { title: 'level_info_title', height: 640, view: { hideWhenClickMask: true } },
  progressBar('level_pro', { width: 400, y: 196, x: 40, role: 'sky', labelName: 'exp_label' }),
  sprite(
    'badge',
    'level',
    { x: -190, y: 198, scale: 1.3 },
    label('level_label', { string: '1', size: 36, look: 'sky', y: 1, width: 60 }),
  ),
  sunkenPanel(
    'well',
    { width: 568, height: 290, y: -4 },
    label('next_label', { key: 'level_info_next', size: 27, y: 112, width: 520 }),
    node('reward_layout', { y: -18, scale: 0.84 }),
    iconOnDisc('summit', 'crown', { y: -26, active: false }),
  ),
  sentence('note', { key: 'TC_DENGJI_TS', look: 'soft', lines: 2, width: 540, y: -214 }),
);

/**
 * The key `rewardItem` is the name under which the prefab is attached, so it must stay the same as
 * in the code that reads it.
 */
export const levelInfoView = withAssets(
  { rewardItem: prefab('gameassets/-views/reward-2/prefab/reward_item') },
  view,
);
