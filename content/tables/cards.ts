import { prize } from './bundles';
import { type AlbumGroup, cardId, cardLevels, mainGroups, seasons } from './card-albums';
import { itemOf } from './chain';
import { cardBox } from './main-chains';
import { chapters, rooms } from './rooms';
import type { Tables } from './rows';

const mainBox = '1350001';
/** Of a box's card being of level 1 to 5, in per cent. */
const dropProb = [46, 28, 16, 7, 3];

/** Steps of the ladder of prizes that hold energy, which the album shows. */
const mainPrizes = [7, 7, 7, 9, 9, 9, 10, 10, 10];
const seasonPrizes = [5, 7, 7, 9, 9, 10];

const cardRows = (groups: readonly AlbumGroup[], boxId: string) =>
  groups.flatMap((group, place) =>
    group.cards.map((_, index) => {
      const level = cardLevels[index] ?? 1;
      return {
        id: cardId(group, index),
        name: `card_${cardId(group, index)}`,
        level,
        groupId: String(group.id),
        salePrice: level,
        boxId,
        showId: `${place + 1}-${index + 1}`,
        powerReward: level * 3,
        bgColour: 1 + (place % 6),
      };
    }),
  );

const groupRow = ({ id, cards }: AlbumGroup, step = 10) => ({
  id: String(id),
  name: `cards_${id}`,
  cardCount: cards.length,
  rewardProp: prize(step),
});

export const cards = {
  maincards: cardRows(mainGroups, mainBox),
  seasoncards: seasons
    .flatMap(({ groups, boxId }) => cardRows(groups, boxId))
    .map((card) => ({ ...card, imageName: card.id })),
  mainCardGroups: mainGroups.map((group, index) => {
    const unlockId = String(rooms[index]?.id);
    return {
      ...groupRow(group, mainPrizes[index]),
      groupType: 1,
      matchId: chapters.find((chapter) => chapter.rooms.includes(unlockId))?.id,
      unlockId,
      groupLevel: index + 1,
      boxId: mainBox,
    };
  }),
  seasonCardGroups: seasons.flatMap(({ id: matchId, groups }) =>
    groups.map((group, index) => ({
      ...groupRow(group, seasonPrizes[index]),
      groupType: 2,
      matchId,
    })),
  ),
  cardBoxs: [
    { id: mainBox, boxType: 1, itemId: itemOf(cardBox, 2), dropProb },
    ...seasons.map(({ id: seasonId, boxId: id }) => ({ id, boxType: 2, dropProb, seasonId })),
  ],
} satisfies Tables;
