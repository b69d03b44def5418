import { tunables } from '../../config/tunables';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { UserPayType } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { ResourceType } from '../../player/resource-type';
import { BaseViewController } from '../../ui';
import { AdGiftBoxController } from './ad-gift-box-controller';
import type { AdGiftBoxView } from './ad-gift-box-view';

/** How the window was opened, as reported to analytics. */
export enum AdGiftShowType {
  NONE = 0,
  /** The player tapped the entrance button. */
  SHOW = 1,
  AUTO = 2,
}

@registered('AdGiftBoxViewController')
export class AdGiftBoxViewController extends BaseViewController<AdGiftBoxView> {
  private lastShowTime = 0;
  private openings = 0;

  /**
   * Opens the window without a tap if the player has never paid and is low on energy, but not too
   * often.
   */
  tryShowView(): void {
    if (!this.isAutoShowView()) return;
    this.lastShowTime = TickManager.timestamp;
    this.showView(AdGiftShowType.AUTO);
  }

  override viewWillAppear(): void {
    playerPorts.report('popup_ad_rewards_open', {
      trigger_type: this.view?.param ?? AdGiftShowType.NONE,
      trigger_times: ++this.openings,
    });
  }

  isAutoShowView(): boolean {
    const rules = AdGiftBoxController.instance;
    const energy = PlayerManager.instance.userResData.getResourceByType(ResourceType.Power);
    return (
      GameAdManager.instance.getPayType() === UserPayType.UnPayUser &&
      energy <= tunables.adGiftBoxLowEnergy &&
      rules.buttonCanShow() &&
      TickManager.timestamp - this.lastShowTime >= tunables.adGiftBoxPause
    );
  }
}
