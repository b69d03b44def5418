/*
 * Explains the perk for a QQ bookmark in three steps, each with an icon.
 */
import { perkWindow } from '../../../../kit/perk';

export const qqBookmarkView = perkWindow('qq_signs_view', {
  key: 'qq_signs',
  role: 'rose',
  npcs: ['npc4'],
  prop: 'bookmark',
  steps: {
    qq_signs_tap: 'backhand-index-pointing-up',
    qq_signs_agree: 'bookmark-tabs',
    qq_signs_enjoy: 'rainbow',
  },
});
