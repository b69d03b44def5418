/*
 * Turns the card albums into table rows for cards, groups and boxes. Positions in the album lists
 * decide most values: a card's id, level and number, and a group's prize and room. The rows refer
 * to one another by group id and box id, so both sides take these ids from the same constant or
 * album field.
 */
import { prizeId } from './bundles';
import { type AlbumGroup, cardId, cardLevels, chefGroup, mainGroups, seasons } from './card-albums';
import { itemIdOf } from './chain';
import { cardBox, chefCardBox } from './main-chains';
import { chapters, rooms } from './rooms';
import type { Tables } from './rows';

const mainBox = '1350001';
const chefBox = '1350011';
/** Groups of the main album with a level above 10 belong to live events. */
const CHEF_LEVEL = 11;
/** Chances in percent that a card from a box has level 1, 2, 3, 4 or 5. */
const dropProb = [46, 28, 16, 7, 3];

/**
 * Reward for completing each group, as a step of the ladder in `bundles.ts`. All these steps
 * include energy, because the album shows it.
 */
const mainPrizes = [7, 7, 7, 9, 9, 9, 10, 10, 10];
const seasonPrizes = [5, 7, 7, 9, 9, 10];

const cardRows = (groups: readonly AlbumGroup[], boxId: string, firstPlace = 0) =>
  groups.flatMap((group, offset) =>
    group.cards.map((_, index) => {
      // The chef's group follows the nine main groups at place 9, so its first card has the number
      // "10-1" and colour 1 + 9 % 6 = 4.
      const place = firstPlace + offset;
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

/**
 * A group beyond the end of a prize list passes `undefined` as its step, which selects the default
 * of 10.
 */
const groupRow = ({ id, cards }: AlbumGroup, step = 10) => ({
  id: String(id),
  name: `cards_${id}`,
  cardCount: cards.length,
  rewardProp: prizeId(step),
});

/**
 * Pairs a group with the room at the same index, so `mainGroups` and `rooms` must keep the same
 * order. The chef's group passes 0 and shares the first room.
 */
function roomUnlockColumns(index: number) {
  const unlockId = String(rooms[index]?.id);
  const matchId = chapters.find((chapter) => chapter.rooms.includes(unlockId))?.id;
  return { groupType: 1, matchId, unlockId };
}

export const cards = {
  maincards: [
    ...cardRows(mainGroups, mainBox),
    ...cardRows([chefGroup], chefBox, mainGroups.length),
  ],
  seasoncards: seasons
    .flatMap(({ groups, boxId }) => cardRows(groups, boxId))
    .map((card) => ({ ...card, imageName: card.id })),
  mainCardGroups: [
    ...mainGroups.map((group, index) => ({
      ...groupRow(group, mainPrizes[index]),
      ...roomUnlockColumns(index),
      groupLevel: index + 1,
      boxId: mainBox,
    })),
    { ...groupRow(chefGroup, 9), ...roomUnlockColumns(0), groupLevel: CHEF_LEVEL, boxId: chefBox },
  ],
  seasonCardGroups: seasons.flatMap(({ id: matchId, groups }) =>
    groups.map((group, index) => ({
      ...groupRow(group, seasonPrizes[index]),
      groupType: 2,
      matchId,
    })),
  ),
  cardBoxs: [
    { id: mainBox, boxType: 1, itemId: itemIdOf(cardBox, 2), dropProb },
    { id: chefBox, boxType: 1, itemId: itemIdOf(chefCardBox, 1), dropProb },
    ...seasons.map(({ id: seasonId, boxId: id }) => ({ id, boxType: 2, dropProb, seasonId })),
  ],
} satisfies Tables;
