/*
 * Explains the perk for a QQ desktop shortcut in three steps, each with the icon that illustrates
 * it.
 */
import { perkWindow } from '../../../../kit/perk';

export const qqDesktopShortcutView = perkWindow('qq_collection_view', {
  key: 'qq_collection',
  role: 'sky',
  npcs: ['npc3'],
  prop: 'house-with-garden',
  steps: {
    qq_collection_tap: 'backhand-index-pointing-up',
    qq_collection_agree: 'mobile-phone-with-arrow',
    qq_collection_enjoy: 'rocket',
  },
});
