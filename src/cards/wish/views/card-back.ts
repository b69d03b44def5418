import type { Atlas, Sprite } from '../../../engine';
import type { CardData } from '../../model/card-data';

/** Shows the back that fits the card's album and its material. */
export function showCardBack(back: Sprite, backs: Atlas, { matchType, cardType }: CardData): void {
  back.frame = backs.frame(`card_back_${matchType}_${cardType}`);
}
