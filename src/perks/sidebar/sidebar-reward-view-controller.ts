import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { PlatformManager } from '../../platform/platform-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { type ButtonAction, PerkViewController } from '../perk-view-controller';

const player = () => PlayerManager.instance.userData.playerData;

/**
 * Pays a reward once to a player who returns to the game by the sidebar on the host's home page.
 */
@registered('SidebarRewardViewController')
export class SidebarRewardViewController extends PerkViewController {
  protected readonly propsId = '230955';
  protected readonly getType = GetType.GiftBox;
  launchFrom = '';
  location = '';
  private hostHasSidebar = false;

  override onGameStart(): void {
    PlatformManager.instance.platform.checkScene((isExist) => {
      this.hostHasSidebar = isExist;
      EventManager.dispatch(EventName.UPDATE_BUTTONS);
    });
  }

  /** Whether the host has a sidebar and the player hasn't received its reward yet. */
  sidebarIsExist(): boolean {
    return this.hostHasSidebar && this.hasRewardLeft;
  }

  setLaunchPlace(launchFrom: string, location: string): void {
    this.launchFrom = launchFrom;
    this.location = location;
    this.refreshView();
  }

  get hasRewardLeft(): boolean {
    return !player().getSidebarReward;
  }

  get buttonAction(): ButtonAction {
    if (this.launchFrom === 'homepage' && this.location === 'sidebar_card') return this.claim;
    const { platform } = PlatformManager.instance;
    return { text: 'sidebar_go', run: () => platform.navigateToScene('sidebar') };
  }

  protected markRewardTaken(): void {
    player().getSidebarReward = true;
  }
}
