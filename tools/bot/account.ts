import { Books } from './books';
import { Copies } from './copies';
import type { Bot, BotFeature } from './feature';
import { featureFactories } from './find-features';
import { SettlementBook } from './settlements';
import { Strategy } from './strategy';

/** One account of the player: what the bot knows of it, and the books of what it has. */
export class Account {
  readonly settlements = new SettlementBook();
  readonly copies = new Copies();
  readonly features: readonly BotFeature[];
  readonly books: Books;
  readonly strategy: Strategy;

  constructor(player: Omit<Bot, 'settlements'>, hasWhim: () => boolean) {
    const { settlements } = this;
    // Whatever else the features read from the bot goes on changing.
    const bot: Bot = Object.create(player, { settlements: { value: settlements } });
    this.features = featureFactories.map((create) => create(bot));
    this.books = new Books(this.features, settlements, player.world);
    this.strategy = new Strategy(this.features, bot, hasWhim);
  }
}
