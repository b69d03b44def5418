import { registered } from '../../engine';
import { isGuideRunning, isLessonRunningOrDue } from '../../guide/guide-gates';
import { BaseViewController } from '../../ui';
import { GiftPackController } from './gift-pack-controller';
import type { GiftPackView } from './gift-pack-view';
import { GiftBoxTriggerType, type Pack } from './pack-define';

export interface GiftPackOptions {
  /** The id of a row in the gift table, which also contains the packs of live events. */
  readonly id: string;
}

@registered('GiftPackViewController')
export class GiftPackViewController extends BaseViewController<GiftPackView> {
  /** Opens the window of this pack. After that, all packs count as seen. */
  showGiftPack(id: string): void {
    this.showView({ id }, (_, isShown) => {
      if (isShown) GiftPackController.instance.markPacksSeen();
    });
  }

  /** Offers a pack to a player who has too few diamonds for something. */
  showSYLB(): void {
    if (isGuideRunning()) return;
    const packs = GiftPackController.instance;
    const triggers = [GiftBoxTriggerType.DiamondShort];
    this.showIfAutomatic(packs.startDueOffer(triggers) ?? packs.currentOffer(triggers));
  }

  /**
   * Called when the player has too little energy for a tap. Opens an energy pack if one goes on
   * offer because of that, and returns whether it opened. The daily limit on offers for newcomers
   * doesn't apply, because the pack answers the player's own tap.
   */
  offerEnergyPack(): boolean {
    if (isLessonRunningOrDue()) return false;
    return this.showIfAutomatic(
      GiftPackController.instance.startDueOffer(GiftPackController.allPowerGiftType),
    );
  }

  /** Opens the pack for time spent in the game, if one is due. */
  checkGiftPackViewTask(): void {
    this.showIfAutomatic(
      GiftPackController.instance.startDueOffer([GiftBoxTriggerType.OnlineTime]),
    );
  }

  private showIfAutomatic(pack: Pack | undefined): boolean {
    if (!pack?.isWindows || this.isViewVisible) return false;
    this.showGiftPack(pack.id);
    return true;
  }
}
