import { hook, slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';
import type { CardData } from './card-data';
import type { CardGroupData } from './card-group-data';

/** Functions of the album's screens, for code that can't import these screens. */
export const albumPorts = slot('albumPorts', {
  /** Celebrates a complete group and offers its reward. */
  offerGroupReward: (_group: CardGroupData): void => {},
  /**
   * Called after a card from a box was shown. Starts the guide to the card's energy if it is due.
   */
  tryStartCardEnergyGuide: (_cardId: string): void => {},
});

/** Why the market opens. */
export enum MarketEntry {
  Button = 1,
  MissingCard = 2,
  OneShort = 3,
}

export const cardMarket = slot('cardMarket', {
  isOpen: (): boolean => false,
  /** Opens the market with these cards already chosen. */
  show: (_type: MarketEntry, _cardDatas: readonly CardData[]): void => {},
  hide: (): void => {},
});

export const cardHooks = {
  /** Called when the player has got a card from a box. */
  drawn: hook<(card: CardData) => void>('cards.drawn'),
  /** Called when the player's season is over, so that features can remove what belonged to it. */
  seasonLeft: hook('cards.seasonLeft'),
  /**
   * Called when rewards of a past season were paid without showing its result. This happens if the
   * same season has already opened again.
   */
  paidOut: hook<(rewards: readonly pbMsg.RewardItem[]) => void>('cards.paidOut'),
};
