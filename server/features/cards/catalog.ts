/*
 * Finds where a card belongs by following it from its table to its group, and finds the season
 * that is open now. The first answer depends only on the config tables, the second only on the
 * calendar and the time.
 */
import { compareIds } from '../../../src/cards/model/group-text';
import { pbMsg } from '../../../src/protocol/messages';
import type { Run } from '../../calendar';
import type { Context } from '../../messages/feature';
import { findRow } from '../props';

/** Where the player's record stores a card. */
export interface CardPlace {
  readonly cardId: string;
  readonly isOfSeason: boolean;
  readonly matchId: string;
  readonly groupId: string;
  readonly index: number;
  readonly groupSize: number;
}

export function findCardPlace(tables: pbMsg.ClientConfig, cardId: string): CardPlace | null {
  // Any id that is missing from the main cards is looked up as a season card.
  const isOfSeason = !findRow(tables.maincards, cardId);
  const cards: readonly pbMsg.Maincard[] = isOfSeason ? tables.seasoncards : tables.maincards;
  const groups: readonly pbMsg.SeasonCardGroup[] = isOfSeason
    ? tables.seasonCardGroups
    : tables.mainCardGroups;
  const group = findRow(groups, findRow(cards, cardId)?.groupId ?? '');
  if (!group) return null;
  // `filter` makes a new array, so sorting leaves the config table in its order. The card's index
  // is its position among these sorted siblings, counted from 0.
  const siblings = cards.filter(({ groupId }) => groupId === group.id).sort(compareIds);
  return {
    cardId,
    isOfSeason,
    matchId: group.matchId,
    groupId: group.id,
    index: siblings.findIndex(({ id }) => id === cardId),
    groupSize: siblings.length,
  };
}

export const findOpenSeason = ({ calendar, now }: Context): Run | null =>
  calendar.findOpenRun(pbMsg.EnActivityType.ACTIVITY_TYPE_MATCH_CARD, now);
