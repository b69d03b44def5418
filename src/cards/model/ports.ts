import { hook, slot } from '../../core/port';
import type { pbMsg } from '../../protocol/messages';
import type { CardData } from './card-data';
import type { CardGroupData } from './card-group-data';

/** What the rules ask of the album's screens. */
export const albumPorts = slot('albumPorts', {
  /** Celebrates a complete group and offers its reward. */
  showGroupReward: (_group: CardGroupData): void => {},
  /** A card out of a box was shown: the moment for the guide to its energy. */
  tryStartCardEnergyGuide: (_cardId: string): void => {},
  /** A guide of the collection is due. */
  hadCardGuide: (): boolean => false,
});

/** Why the market opens. */
export enum MarketEntry {
  Button = 1,
  MissingCard = 2,
  OneShort = 3,
}

export const marketPorts = slot('marketPorts', {
  isOpen: (): boolean => false,
  /** With these cards chosen already. */
  show: (_type: MarketEntry, _cardDatas: readonly CardData[]): void => {},
  hide: (): void => {},
});

export const cardHooks = {
  /** The server has drawn this card for a box, and the player has it. */
  drawn: hook<(card: CardData) => void>('cards.drawn'),
  /** The season that was played is over: what belonged to it goes. */
  seasonLeft: hook('cards.seasonLeft'),
  /** Rewards of a season that began again before the player had seen its result. */
  paidOut: hook<(rewards: readonly pbMsg.RewardItem[]) => void>('cards.paidOut'),
};
