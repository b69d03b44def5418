/*
 * Shows the time left of the reload and the price of ending it now, both read from the event's
 * shared data. The purchase itself is left to the controller, which computes the price again at
 * the tap.
 */
import { TickManager } from '../../../core/tick-manager';
import { Label, registered } from '../../../engine';
import { PLButton } from '../../../ui';
import { EventView } from '../../common/event-view';
import type { WorkshopTaskOpenTipViewController } from '../workshop-windows';

/** Offers the next shift early, for diamonds. The price falls while the player thinks about it. */
@registered('WorkshopTaskOpenTipView')
export class WorkshopTaskOpenTipView extends EventView {
  declare viewController: WorkshopTaskOpenTipViewController;
  private readonly parts = this.needs({
    reload_label: Label,
    price: Label,
    ensure_btn: PLButton,
    cancel_btn: PLButton,
  });

  protected override onInit(): void {
    super.onInit();
    this.parts.cancel_btn.onTouchEnd = () => this.close();
    // A refused opening, such as one without enough diamonds, leaves the window on screen. If the
    // reload has run out meanwhile, the price is 0 and the shift can open for free.
    this.parts.ensure_btn.onTouchEnd = () => {
      if (this.viewController.event.tryOpenTask()) this.close();
    };
    this.loopCall(0.5, 0.5, () => this.viewController.isViewVisible && this.showTimeAndPrice());
  }

  protected override onOpen(): void {
    super.onOpen();
    this.showTimeAndPrice();
  }

  private showTimeAndPrice(): void {
    const data = this.viewController.event.workshopData;
    this.parts.reload_label.string = TickManager.formatTimeWithoutUnit(data.taskLoadInterval);
    this.parts.price.string = String(data.openTaskConsume());
  }
}
