import { cardPicture } from '../../../art/cards/scene';
import { allGroups, type CardScene, cardId } from '../../../tables/card-albums';

/**
 * Position of the card that is shown as the cover of its group. It isn't one of the rare cards, so
 * that these remain a surprise.
 */
const COVER = 4;

/**
 * The cards of each group form an atlas. The covers are separate pictures, so that a list loads
 * only the visible ones.
 */
export const cardArt = Object.fromEntries(
  allGroups.flatMap((group) => [
    [
      `${group.id}.atlas`,
      Object.fromEntries(
        group.cards.map((card, index) => [cardId(group, index), cardPicture(card)]),
      ),
    ],
    [`cover_${group.id}.picture`, cardPicture(group.cards[COVER] as CardScene)],
  ]),
);
