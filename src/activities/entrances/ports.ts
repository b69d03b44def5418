import type { ClientActivityType, ClientButtonType } from '../../core/button-types';
import { slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';
import type { RedDotType } from '../../ui/red-dot-type';
import type { Activity } from '../activity';

/**
 * Defines when an entrance button is shown, how it looks and what it does. The buttons read the
 * definitions once a second, and at once after `EventName.UPDATE_BUTTONS`.
 */
export interface ButtonDefinition<Args extends unknown[] = []> {
  canShow(...args: Args): boolean;
  onClickHandle(...args: Args): unknown;
  readonly redDotType?: RedDotType;
  /**
   * The level that the live event requires. Below it, the button shows this level and no red dot,
   * and disappears as soon as the run has ended.
   */
  playLevel?(): number;
  /** Seconds to count down on the button; 0 for none. */
  getCountDownInterval?(...args: Args): number;
  /**
   * Whether the button says that the feature is over. Only read for buttons without a live event.
   */
  showOverLabel?(): boolean;
  /** Name of the icon that the button shows instead of its usual one. */
  getIconName?(): string;
  /** The address of a picture that replaces the icon. */
  getRemoteIconPath?(): string;
  /** Whether the icon hops again and again. */
  readonly needBreathAnim?: boolean;
}

/** Buttons without a live event. A button is shown only if a feature defines it here. */
export const featureButtons = slot<Partial<Record<ClientButtonType, ButtonDefinition>>>(
  'featureButtons',
  {},
);

/**
 * Buttons of live events. Their definitions are read only while the event is online, and their
 * countdown follows the event by default. Unless `onClickHandle` returns false, a tap before the
 * opening or after the end also offers the player a notification about the event.
 */
export const activityButtons = slot<
  Partial<Record<ClientActivityType, ButtonDefinition<[activity: Activity]>>>
>('activityButtons', {});

/**
 * The large centre button, for each type of live event to which it can lead: the cup, the chef or
 * halloween.
 */
export const centerButtons = slot<
  Partial<Record<pbMsg.EnActivityType, ButtonDefinition<[activity: Activity]>>>
>('centerButtons', {});

export interface VipAndAdCards {
  /** Whether the player needn't watch videos, thanks to a skip-ad card or a trial card. */
  canSkipAd(): boolean;
  /**
   * Seconds until the VIP card ends. Without a VIP card, seconds until the trial card ends, or 0 if
   * the player has neither.
   */
  vipSecondsLeft(): number;
  openSkipAd(): void;
  openVip(): void;
}

/**
 * The VIP and skip-ad cards over the room. Their state is read once a second. The cards are shown
 * only where payment is available.
 */
export const vipAndAdCards = slot('vipAndAdCards', { cards: null as VipAndAdCards | null });

export const notificationOffer = slot('notificationOffer', {
  /** Offers to notify the player when a live event ends, and with `opening` also when it opens. */
  show: (_opening: boolean): void => {},
});
