import type { ClientActivityType, ClientButtonType } from '../../core/button-types';
import { slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';
import type { RedDotType } from '../../ui/red-dot-type';
import type { Activity } from '../activity';

/**
 * What a feature tells about its button. The lists ask once a second, and at once on
 * `EventName.UPDATE_BUTTONS`.
 */
export interface ButtonRules<Args extends unknown[] = []> {
  canShow(...args: Args): boolean;
  onClickHandle(...args: Args): unknown;
  readonly redDotType?: RedDotType;
  /** Below this level an activity's button names it, and shows no red dot and no run that is over. */
  playLevel?(): number;
  /** Seconds; above 0 they stand in place of the title. */
  getCountDownInterval?(...args: Args): number;
  /** Of a button without an activity. */
  showOverLabel?(): boolean;
  /** Another of the looks in content than the one under its id. */
  getIconName?(): string;
  /** The address of a picture that stands in place of the icon. */
  getRemoteIconPath?(): string;
  /** Its icon beats. */
  readonly needBreathAnim?: boolean;
}

/** A button of the columns that no feature provides is not shown. */
export const featureButtons = slot<Partial<Record<ClientButtonType, ButtonRules>>>(
  'featureButtons',
  {},
);

/**
 * They are asked only while their activity is online, and count down with it by themselves. After a
 * tap the player is offered a notice of its opening or end, unless `onClickHandle` returns false.
 */
export const activityButtons = slot<
  Partial<Record<ClientActivityType, ButtonRules<[activity: Activity]>>>
>('activityButtons', {});

/** The large button, by the kind of activity that it leads to: the cup, the chef or halloween. */
export const centerButtons = slot<
  Partial<Record<pbMsg.EnActivityType, ButtonRules<[activity: Activity]>>>
>('centerButtons', {});

export interface RightsCards {
  /** Also true while a trial card stands in for it. */
  canSkipAd(): boolean;
  /** Of the VIP card, or else of the trial card; 0 without either. */
  vipSecondsLeft(): number;
  openSkipAd(): void;
  openVip(): void;
}

export const entrancePorts = slot('entrancePorts', {
  /** The two cards over the room. They are read once a second, and shown where one can pay. */
  rightsCards: null as RightsCards | null,
  /** Offers to tell the player when an activity ends, and with `opening` also when it opens. */
  offerActivityNotice: (_opening: boolean): void => {},
});
