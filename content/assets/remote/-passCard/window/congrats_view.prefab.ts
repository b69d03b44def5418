/*
 * Celebrates the top level of a pass with a crown, and a message of up to two lines below it.
 */
import { icon, label } from '../../../../kit';
import { passAsset, passCelebration } from '../../../../kit/pass';

export const topPassLevelView = passCelebration(
  'congrats_view',
  'pass_top_title',
  icon('crown', passAsset('celebrations#crown'), 340, { y: 30 }),
  label('message', { text: 'pass_top', size: 38, look: 'number', lines: 2, width: 560, y: -240 }),
);
