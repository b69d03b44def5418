import type { PopupName } from '../../activities/popups/popup-order';
import { tunables } from '../../config/tunables';
import { TickManager } from '../../core/tick-manager';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import type { PassCard } from '../model/pass-card';
import { passOf } from '../model/pass-card-controller';
import { type Offer, PassReward } from '../model/pass-define';
import type { PassName } from '../model/pass-settings';
import { passes } from '../model/ports';

export interface Reminder {
  readonly pass: PassName;
  readonly task: PopupName;
  /** The end of the preference key that stores the time of the last reminder. */
  readonly key: string;
}

export const reminders: readonly Reminder[] = [
  { pass: 'rose', task: 'MainPassCardRemindViewTask', key: 'main' },
  { pass: 'butterfly', task: 'ButterFlyPassCardRemindViewTask', key: 'butterfly' },
  { pass: 'chef', task: 'ChefPassCardRemindViewTask', key: 'chef' },
  { pass: 'pet', task: 'PetPassCardRemindViewTask', key: 'pet' },
  { pass: 'midAutumn', task: 'MidAtumPassCardRemindViewTask', key: 'midatum' },
  { pass: 'mainLine', task: 'MainBpPassCardRemindViewTask', key: 'mainbp' },
  { pass: 'scratch', task: 'ScratchRemindViewTask', key: 'scratch' },
  { pass: 'balloon', task: 'BalloonPassCardRemindViewTask', key: 'balloon' },
  { pass: 'candy', task: 'CandyPassCardRemindViewTask', key: 'candy' },
  { pass: 'workshop', task: 'SpritePassCardRemindViewTask', key: 'sprite' },
];

/** Minimum seconds between two reminders of the same pass. */
const REMINDER_INTERVAL = 3600;

const preferenceKeyOf = ({ key }: Reminder): string => `com.game.remind.${key}`;

/**
 * Returns the offer with all paid tracks that the player lacks, or undefined if the player has
 * both.
 */
export function missingOffer(pass: PassCard): Offer | undefined {
  const hasHigh = pass.getPaied(PassReward.High);
  if (pass.getPaied(PassReward.Middle)) return hasHigh ? undefined : PassReward.High;
  return hasHigh ? PassReward.Middle : PassReward.Double;
}

/**
 * Whether to offer the paid tracks that the player lacks, after play has ended but while the run is
 * still online. They must unlock rewards at once, and the player must have reached a minimum level
 * of the pass.
 */
export function shouldOfferAfterEnd(pass: PassCard): boolean {
  if (!pass.passCardData || pass.isOpenCanPlay || !SDKManager.Pay.hasPay) return false;
  const offer = missingOffer(pass);
  // The task pass doesn't remind players who lack only its high track.
  if (!offer || (pass.name === 'mainLine' && offer === PassReward.High)) return false;
  const minLevel = pass.name === 'candy' ? tunables.candyLevel : tunables.passReminderLevel;
  return pass.canStillBringRewards(offer) && pass.level >= minLevel;
}

export function isReminderDue(reminder: Reminder): boolean {
  const pass = passOf(reminder.pass);
  return (
    shouldOfferAfterEnd(pass) &&
    TickManager.timestamp - PlayerPrefs.getInt(preferenceKeyOf(reminder), 0) >= REMINDER_INTERVAL &&
    (passes[pass.name]?.canRemind?.() ?? true)
  );
}

export function markReminded(pass: PassName): void {
  const reminder = reminders.find((one) => one.pass === pass);
  if (reminder) PlayerPrefs.setInt(preferenceKeyOf(reminder), TickManager.timestamp);
}
