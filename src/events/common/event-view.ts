import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { fade, Label, tween, tweens } from '../../engine';
import { floatPropsForever } from '../../store/gift-packs/offer-motion';
import { type AnyView, BaseView } from '../../ui';
import type { EventViewController } from './event-view-controller';

/** Seconds between the appearance of one child of "cards" and the next. */
const STAGGER = 0.07;

/**
 * The view of an event's window. It moves the decorations in "scene", lets the children of "cards"
 * appear one after the other, counts down in "time_label", and closes when the event does. A prefab
 * may lack any of these three nodes. Overrides of `onInit` and `onOpen` must call the base method
 * first.
 */
export abstract class EventView<Param = void> extends BaseView<Param> {
  declare viewController: EventViewController<AnyView>;

  override get viewPrefabPath(): string {
    return this.viewController.prefab;
  }

  override viewPrefabDirectory(): string {
    return this.viewPrefabPath.replace(/\/[^/]*$/, '');
  }

  protected override onInit(): void {
    const scene = this.getNodeWithName('scene');
    if (scene) floatPropsForever(scene);
    this.loopCall(0.5, 0.5, () => {
      if (!this.isActive()) return;
      const { canStayOpen, event } = this.viewController;
      if (canStayOpen) {
        this.showTimeLeft();
        return;
      }
      // The player may be using the window, so a tip explains why it closes.
      if (!event.isActivityOpen) tip('UI_national_end');
      this.close();
    });
  }

  protected override onOpen(_param: Param): void {
    this.showTimeLeft(0);
    for (const [index, card] of (this.getNodeWithName('cards')?.children ?? []).entries()) {
      tweens.stopAllOf(card);
      card.opacity = 0;
      tween(card.setScale(0.85))
        .delay(0.1 + index * STAGGER)
        .to(0.24, { scale: 1, opacity: 255 }, { easing: 'backOut' })
        .start();
    }
  }

  private showTimeLeft(fadeSeconds?: number): void {
    const label = this.getComponentWithName('time_label', Label);
    if (!label?.node.parent) return;
    const left = this.viewController.event.activity?.intervalToClose() ?? 0;
    fade(label.node.parent, left > 0, fadeSeconds);
    label.string = TickManager.formatActivityButtonTime(left);
  }
}
