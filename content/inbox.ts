// What the server has for players. The game never imports this: the codes would be there to read.
import { gifts } from './tables/free-gifts';

/** `title` and `content` are keys of the texts, or the words themselves. */
interface Letter {
  readonly title: string;
  readonly content: string;
  /** A row of the props table. */
  readonly props?: string;
}

export const welcomeMail: Letter = {
  title: 'mail_welcome_title',
  content: 'mail_welcome',
  props: gifts.welcome,
};

/** Brings the prizes of a race that were not claimed. */
export const raceMail: Letter = { title: 'mail_race_title', content: 'mail_race' };

/** Brings what was claimed into a copy of the record that has given way to another. */
export const lostGiftsMail: Letter = { title: 'mail_lost_title', content: 'mail_lost' };

/** Brings what the player has won with a game that was too old for it. */
export const laterGiftsMail: Letter = { title: 'mail_later_title', content: 'mail_later' };

interface Notice extends Letter {
  readonly id: string;
  /** It speaks of what a version in review doesn't show. */
  readonly isHiddenInReview?: true;
}

/** In the order in which they are shown. A player takes the gift of an id once, so none is reused. */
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
  /** Its name in the analytics. */
  readonly tag: string;
  readonly props: string;
  /** A player gets one code of a kind. */
  readonly kind?: string;
  /** So many players can use it. */
  readonly limit?: number;
  readonly expires?: string;
}

/**
 * In capitals and digits; players may type them in any case, with other characters between, or paste the
 * message that has told them. So a code is long enough to stand in no text by chance.
 */
export const exchangeCodes: Readonly<Record<string, ExchangeCode>> = {
  LANE888: { tag: 'notice', props: gifts.energyCode },
  HELLOPANDA: { tag: 'greeting_panda', props: gifts.greetingCode, kind: 'greeting' },
  HELLOFOX: { tag: 'greeting_fox', props: gifts.greetingCode, kind: 'greeting' },
  EARLYBIRD: { tag: 'early_bird', props: gifts.opening, limit: 100 },
  BETATEA: { tag: 'beta', props: gifts.energyCode, expires: '2023-01-01T00:00+08:00' },
};
