import { parseLogins } from '../../src/player/stored-login';
import { Books } from './books';
import { Copies } from './copies';
import type { Bot, BotFeature } from './feature';
import { featureFactories } from './find-features';
import type { Phone } from './phone';
import type { Session } from './session';
import { SettlementBook } from './settlements';
import { Strategy } from './strategy';

/**
 * What the bot knows about one of the player's accounts. This includes the books, the bot's own
 * list of what the account must own.
 */
export class Account {
  readonly settlements = new SettlementBook();
  readonly copies = new Copies();
  readonly features: readonly BotFeature[];
  readonly books: Books;
  readonly strategy: Strategy;
  /**
   * The account's login, in the form in which a phone stores it. Null until the player has changed
   * the phone or the account.
   */
  login: string | null = null;

  constructor(session: Session, hasWhim: () => boolean) {
    const { settlements } = this;
    // `bot` inherits all other values from the session, so they are always up to date.
    const bot: Bot = Object.create(session, {
      settlements: { value: settlements },
      isPlaying: { get: () => session.account === this },
    });
    this.features = featureFactories.map((create) => create(bot));
    this.books = new Books(this.features, settlements, session.world);
    this.strategy = new Strategy(this.features, bot, hasWhim);
  }

  isLoggedInOn({ login }: Phone): boolean {
    return uidIn(login) === uidIn(this.login);
  }
}

const uidIn = (login: string | null): string | undefined => parseLogins(login ?? '')[0]?.uid;
