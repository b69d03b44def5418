import { registered } from '../../engine';
import { areGuidesDone, isGuideRunning } from '../../guide/guide-gates';
import { BaseViewController } from '../../ui';
import { GiftPackController } from './gift-pack-controller';
import type { GiftPackView } from './gift-pack-view';
import { GiftBoxTriggerType, type Pack } from './pack-define';

export interface GiftPackOptions {
  /** Any row of the gift table, also an event's. */
  readonly id: string;
}

/** The window of one gift pack. */
@registered('GiftPackViewController')
export class GiftPackViewController extends BaseViewController<GiftPackView> {
  showGiftPack(id: string): void {
    this.showView({ id }, (_, isShown) => {
      if (isShown) GiftPackController.instance.markSeen();
    });
  }

  /** The offer for a player who is short of diamonds. */
  showSYLB(): void {
    if (isGuideRunning()) return;
    const packs = GiftPackController.instance;
    const triggers = [GiftBoxTriggerType.DiamondShort];
    this.showIfAutomatic(packs.offerDuePack(triggers) ?? packs.currentOffer(triggers));
  }

  /**
   * Opens the energy pack that becomes available now, if any, and returns whether it did. The daily limit
   * on offers for newcomers doesn't apply, because this pack answers a tap that lacked energy.
   */
  tryOpenForEnergy(): boolean {
    if (!areGuidesDone()) return false;
    return this.showIfAutomatic(
      GiftPackController.instance.offerDuePack(GiftPackController.allPowerGiftType),
    );
  }

  /** The pack for time played, if one is due. */
  checkGiftPackViewTask(): void {
    this.showIfAutomatic(GiftPackController.instance.offerDuePack([GiftBoxTriggerType.OnlineTime]));
  }

  private showIfAutomatic(pack: Pack | undefined): boolean {
    if (!pack?.isWindows || this.isViewVisible) return false;
    this.showGiftPack(pack.id);
    return true;
  }
}
