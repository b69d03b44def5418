/*
 * Celebrates a new pass level; the label follows the medal, so the number is drawn on top of it.
 */
import { icon, label } from '../../../../kit';
import { passAsset, passCelebration } from '../../../../kit/pass';

export const passLevelUpView = passCelebration(
  'butter_fly_upgrade_view',
  'pass_level_up',
  icon('medal', passAsset('celebrations#medal'), 420),
  label('level', { string: '12', size: 120, look: 'honey', x: -4, y: -2 }),
);
