// Messages and gifts that the server has for players. The game must never import this file, because
// players could then read the exchange codes in its code.
import { gifts } from './tables/free-gifts';

/** A mail or a notice. `title` and `content` are text keys, or the texts themselves. */
interface Letter {
  readonly title: string;
  readonly content: string;
  /** Id of the row in the props table that contains the attached gift. */
  readonly props?: string;
}

export const welcomeMail: Letter = {
  title: 'mail_welcome_title',
  content: 'mail_welcome',
  props: gifts.welcome,
};

/** Mail with the prizes of a race that the player didn't claim. */
export const raceMail: Letter = { title: 'mail_race_title', content: 'mail_race' };

/**
 * Carries gifts that got lost: the player had claimed them, but another copy of the saved progress
 * has replaced the one that contained them.
 */
export const lostGiftsMail: Letter = { title: 'mail_lost_title', content: 'mail_lost' };

/** Carries prizes that the player's game was too old to handle when they were won. */
export const laterGiftsMail: Letter = { title: 'mail_later_title', content: 'mail_later' };

interface Notice extends Letter {
  readonly id: string;
  /**
   * Hides the notice from a version under review, because it mentions something that such a version
   * doesn't show.
   */
  readonly isHiddenInReview?: true;
}

/**
 * Notices for all players, in the order in which they are shown. Never reuse an id: a player can
 * claim the gift of each id only once.
 */
export const notices: readonly Notice[] = [
  { id: 'opening', title: 'notice_opening_title', content: 'notice_opening', props: gifts.opening },
  {
    id: 'codes',
    title: 'notice_codes_title',
    content: 'notice_codes',
    isHiddenInReview: true,
  },
];

export interface ExchangeCode {
  /** Name of the code in the analytics. */
  readonly tag: string;
  readonly props: string;
  /** A player can redeem only one code of each kind. */
  readonly kind?: string;
  /** Number of players who can redeem the code. */
  readonly limit?: number;
  readonly expires?: string;
}

/**
 * Exchange codes in capital letters and digits. Players may type them in any case, with other
 * characters between, or paste the whole message that contains the code. So each code must be long
 * enough not to occur in a text by chance.
 */
export const exchangeCodes: Readonly<Record<string, ExchangeCode>> = {
  LANE888: { tag: 'notice', props: gifts.energyCode },
  HELLOPANDA: { tag: 'greeting_panda', props: gifts.greetingCode, kind: 'greeting' },
  HELLOFOX: { tag: 'greeting_fox', props: gifts.greetingCode, kind: 'greeting' },
  EARLYBIRD: { tag: 'early_bird', props: gifts.opening, limit: 100 },
  BETATEA: { tag: 'beta', props: gifts.energyCode, expires: '2023-01-01T00:00+08:00' },
};
