import { allGroups, cardId, seasons } from '../tables/card-albums';

/** The names of seasons, groups and cards. */
export const cardNameTexts = Object.fromEntries([
  ...seasons.map(({ id, name }) => [`card_season_${id}`, name]),
  ...allGroups.flatMap((group) => [
    [`cards_${group.id}`, group.name],
    ...group.cards.map(([name], index) => [`card_${cardId(group, index)}`, name]),
  ]),
]);

/** The album and its windows. */
export const albumTexts = {
  card_new: '新',
};
