import { createHash } from 'node:crypto';
import { knowsRow } from '../../../content/releases';
import { CardMatchType } from '../../../src/cards/model/card-define';
import { pbMsg } from '../../../src/protocol/messages';
import type { PlayerContext } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { findRow } from '../props';
import { findOpenSeason } from './catalog';

const { EnCode } = pbMsg;

/**
 * Draws the card of a box. Nothing is stored, because the card depends only on the box and the
 * seed. The game changes the seed when it exchanges the box for the card. So after a lost reply,
 * the same box gives the same card.
 */
export async function cardInBox(context: PlayerContext, boxId: string, seed: number) {
  const box = findRow(context.tables.cardBoxs, boxId);
  if (!box) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  const isOfSeason = box.boxType === CardMatchType.MATCH;
  const cards = isOfSeason ? seasonCards(context, box) : await mainCards(context, box);
  // Draws only cards that the player's game knows. An older game couldn't add another card, and
  // would open the same box again and again.
  const table = isOfSeason ? 'seasoncards' : 'maincards';
  const known = cards.filter(({ id }) => knowsRow(context.head.vCode, table, id));
  const hash = createHash('sha256').update(`${boxId} ${seed}`).digest();
  const card = drawCard(known, box.dropProb, hash.readUInt32BE() / 2 ** 32);
  if (!card) throw new Refusal(EnCode.CODE_INVALID_REWARD);
  return card;
}

/**
 * Draws a card at random. Each level has a weight, which is divided among the cards of the level.
 * `roll` is in [0, 1).
 */
export function drawCard<Card extends { readonly level: number }>(
  cards: readonly Card[],
  levelWeights: readonly number[],
  roll: number,
): Card | undefined {
  const weights = cards.map(
    ({ level }) =>
      (levelWeights[level - 1] ?? 0) / cards.filter((card) => card.level === level).length,
  );
  let rest = roll * weights.reduce((sum, weight) => sum + weight, 0);
  for (const [index, weight] of weights.entries()) {
    rest -= weight;
    if (rest < 0) return cards[index];
  }
  return cards.at(-1);
}

function seasonCards(context: PlayerContext, { seasonId }: pbMsg.CardBox): pbMsg.Maincard[] {
  if (findOpenSeason(context)?.activityParam !== seasonId)
    throw new Refusal(EnCode.CODE_ACTIVITY_END);
  const { seasoncards, seasonCardGroups } = context.tables;
  return seasoncards.filter(
    ({ groupId }) => findRow(seasonCardGroups, groupId)?.matchId === seasonId,
  );
}

/**
 * Returns the cards of the box from all groups that the player has unlocked. The first group always
 * counts as unlocked.
 */
async function mainCards(
  { tables, player }: PlayerContext,
  box: pbMsg.CardBox,
): Promise<pbMsg.Maincard[]> {
  const areas = (await player.readRecord()).cardData?.mainDatas ?? [];
  const groups = areas.flatMap(({ cardGroupDatas }) => cardGroupDatas).filter(({ data }) => data);
  const cards = tables.maincards.filter(({ boxId }) => boxId === box.id);
  const unlocked = new Set([cards[0]?.groupId, ...groups.map(({ groupId }) => groupId)]);
  return cards.filter(({ groupId }) => unlocked.has(groupId));
}
