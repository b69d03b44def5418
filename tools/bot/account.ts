import { parseLogins } from '../../src/player/stored-login';
import { Books } from './books';
import { Copies } from './copies';
import type { Bot, BotFeature } from './feature';
import { featureFactories } from './find-features';
import type { Phone } from './phone';
import type { Session } from './session';
import { SettlementBook } from './settlements';
import { Strategy } from './strategy';

/** One account of the player: what the bot knows of it, and the books of what it has. */
export class Account {
  readonly settlements = new SettlementBook();
  readonly copies = new Copies();
  readonly features: readonly BotFeature[];
  readonly books: Books;
  readonly strategy: Strategy;
  /** As a phone stores it; null until the player has put a phone down. */
  login: string | null = null;

  constructor(session: Session, hasWhim: () => boolean) {
    const { settlements } = this;
    // Whatever else the features read from the bot goes on changing.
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
