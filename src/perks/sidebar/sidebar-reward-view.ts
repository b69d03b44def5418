/*
 * Registers the sidebar reward window and names its prefab directory.
 */
import { registered } from '../../engine';
import { PerkView } from '../perk-view';

@registered('SidebarRewardView')
export class SidebarRewardView extends PerkView {
  override viewPrefabDirectory(): string {
    return 'remote/-perks/sidebar';
  }
}
