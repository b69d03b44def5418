import { cardPicture } from '../../../art/cards/scene';
import { allGroups, type CardScene, cardId } from '../../../tables/card-albums';

/** The card that stands for its group. The rare ones stay a surprise. */
const COVER = 4;

/** A group's cards are one atlas. Covers stand alone: a list holds only those in sight. */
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
