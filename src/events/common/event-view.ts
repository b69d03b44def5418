import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { fade, Label, tween, tweens } from '../../engine';
import { floatProps } from '../../store/gift-packs/offer-motion';
import { type AnyView, BaseView } from '../../ui';
import type { EventViewController } from './event-view-controller';

/** Seconds between two cards that come in. */
const STAGGER = 0.07;

/**
 * A window of an event: it moves the props of "scene", lets the children of "cards" come in, counts
 * down in "time_label", and closes when the event does. A prefab may lack any of the three. An
 * override of `onInit` or `onOpen` calls this one first.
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
    if (scene) floatProps(scene);
    this.loopCall(0.5, 0.5, () => {
      if (!this.isActive()) return;
      const { canStayOpen, event } = this.viewController;
      if (canStayOpen) {
        this.showTime();
        return;
      }
      // It does not go from under the player's thumb without a word.
      if (!event.isActivityOpen) tip('UI_national_end');
      this.close();
    });
  }

  protected override onOpen(_param: Param): void {
    this.showTime(0);
    for (const [index, card] of (this.getNodeWithName('cards')?.children ?? []).entries()) {
      tweens.stopAllOf(card);
      card.opacity = 0;
      tween(card.setScale(0.85))
        .delay(0.1 + index * STAGGER)
        .to(0.24, { scale: 1, opacity: 255 }, { easing: 'backOut' })
        .start();
    }
  }

  private showTime(seconds?: number): void {
    const label = this.getComponentWithName('time_label', Label);
    if (!label?.node.parent) return;
    const left = this.viewController.event.activity?.intervalToClose() ?? 0;
    fade(label.node.parent, left > 0, seconds);
    label.string = TickManager.formatActivityButtonTime(left);
  }
}
