import { type DecorateKind, decorations, ownedUntil } from '../../../src/player/decoration-catalog';
import type { pbMsg } from '../../../src/protocol/messages';
import type { Context } from '../../messages/feature';
import type { Player, SavedAreas } from '../../messages/player';
import { receivedGiftCauses } from '../lost-gifts';
import {
  type Competitor,
  type CompetitorContext,
  competitors,
  createCompetitorContext,
  settlementCause,
} from './competitor';
import { addPassPointsToRankings, settleEndedEventRankings } from './event-ranks';
import { canJoinLeague, joinAndStoreWeekScore, settleWeek } from './league';
import { settleTitles, storePeakEntry } from './peak';
import { weekAt } from './periods';

/**
 * Calls `work` with a player's data in the rankings, and stores what it has changed. Before that,
 * it settles all rankings that have ended since the player's previous request. So nothing has to
 * run exactly at the end of a day or week: a score counts for the period in which it arrives, and
 * the lists of past periods don't change.
 */
export async function settleAndUpdateCompetitor<T>(
  context: Context,
  player: Player,
  work: (context: CompetitorContext) => T | Promise<T>,
): Promise<T> {
  const { transaction, now } = context;
  const stored = await competitors.getIfIntact(transaction, player.uid);
  const before = JSON.stringify(stored);
  const competitor = stored ?? newCompetitor(player.uid, weekAt(now));
  const competitorContext = createCompetitorContext(context, competitor);
  if (!stored) await takeFirstRecord(competitorContext, await player.readRecord());
  const week = weekAt(now);
  if (competitor.week > week + 1) setWeekAside(competitor, week);
  else if (competitor.week < week && competitor.aside?.week === week) restoreWeek(competitor);
  else if (competitor.week < week) await beginWeek(competitorContext);
  await settleEndedEventRankings(competitorContext);
  const result = await work(competitorContext);
  if (JSON.stringify(competitor) !== before) competitors.put(transaction, player.uid, competitor);
  return result;
}

/**
 * Takes over the player's appearance and scores from a save. The save may lack any area, and scores
 * never fall.
 */
export async function updateCompetitorFromSave(
  context: CompetitorContext,
  areas: SavedAreas,
): Promise<void> {
  const { competitor } = context;
  const { face } = competitor;
  const { playerData, decorateInfo, resourceData, passCardData } = areas;
  if (decorateInfo) {
    // Some decorations are lent for a week, but the record still names them after that. Only a save
    // with `resourceData`, like the first one of each session, shows what the player owns.
    const worn = (kind: DecorateKind) => {
      const id = decorateInfo[kind];
      const hasEnded =
        resourceData && ownedUntil(kind, id, resourceData.decorateList) <= context.now;
      return knownDecoration(kind, hasEnded ? '' : id);
    };
    face.systemAvatar = worn('avatarId');
    face.avatarBox = worn('avatarBoxId');
    face.businessCard = worn('businessCardId');
  }
  if (resourceData) {
    // Removes rewards that the record remembers as claimed. A store that was restored from a backup
    // may have forgotten these claims.
    const given = receivedGiftCauses(resourceData);
    competitor.settlements = competitor.settlements.filter(
      (one) => !given.has(settlementCause(one)),
    );
  }
  if (playerData) face.level = playerData.level;
  const stars = playerData?.totalBornStar ?? 0;
  if (stars > competitor.stars) {
    competitor.stars = stars;
    competitor.starsAt = context.now;
    storePeakEntry(context);
    if (canJoinLeague(context)) await joinAndStoreWeekScore(context);
  }
  if (passCardData) await addPassPointsToRankings(context, passCardData.passCardDatas);
}

/**
 * Returns the id if the game has such a decoration, or else the id of a free one. Other players see
 * the decoration, so an unknown id must not reach them.
 */
function knownDecoration(kind: DecorateKind, id: string): string {
  const all: readonly string[] = [...decorations[kind].free, ...decorations[kind].granted];
  return all.includes(id) ? id : decorations[kind].free[0];
}

/**
 * Takes over the record of a player who is new to the rankings. The stars in it were earned
 * earlier, so they don't count for this week.
 */
async function takeFirstRecord(context: CompetitorContext, record: pbMsg.UserData): Promise<void> {
  context.competitor.lastWeek.stars = record.playerData?.totalBornStar ?? 0;
  await updateCompetitorFromSave(context, record);
}

/**
 * Called if the player's stored week lies far ahead. Either the clock was wrong when that week
 * began, or it is wrong now. The server can't know which, so it keeps the data of that week and
 * restores it if that week comes.
 */
function setWeekAside(competitor: Competitor, week: number): void {
  const { stars, starsAt, region, lastWeek, group, lastGroup, grade, lastGrade } = competitor;
  const { titles, wornTitleId } = competitor;
  const aside = { week: competitor.week, lastWeek, group, lastGroup, grade, lastGrade };
  competitor.aside = { ...aside, titles, wornTitleId };
  Object.assign(competitor, {
    week,
    lastWeek: { stars, starsAt, region },
    group: null,
    lastGroup: null,
    lastGrade: 0,
    titles: [],
    wornTitleId: 0,
  } satisfies Partial<Competitor>);
}

function restoreWeek(competitor: Competitor): void {
  Object.assign(competitor, competitor.aside);
  delete competitor.aside;
}

async function beginWeek(context: CompetitorContext): Promise<void> {
  const { competitor } = context;
  const { grade, group, stars, starsAt, region, titles, wornTitleId } = competitor;
  await settleWeek(context);
  delete competitor.aside;
  const week = weekAt(context.now);
  const lastGroup = competitor.week === week - 1 ? group : null;
  Object.assign(competitor, {
    week,
    lastWeek: { stars, starsAt, region },
    group: null,
    lastGroup,
    lastGrade: lastGroup === null ? 0 : grade,
    titles: [],
    wornTitleId: 0,
    settlements: competitor.settlements.filter(({ sRecordId }) => sRecordId),
  } satisfies Partial<Competitor>);
  const worn = titles.find(({ rankTitleId }) => rankTitleId === wornTitleId);
  if (canJoinLeague(context)) await settleTitles(context, worn?.title);
}

function newCompetitor(uid: string, week: number): Competitor {
  const region = { provinceId: 0, cityId: 0 };
  return {
    uid,
    face: {
      nickName: '',
      avatarUrl: '',
      level: 1,
      systemAvatar: knownDecoration('avatarId', ''),
      avatarBox: knownDecoration('avatarBoxId', ''),
      businessCard: knownDecoration('businessCardId', ''),
    },
    stars: 0,
    starsAt: 0,
    region,
    week,
    lastWeek: { stars: 0, starsAt: 0, region },
    grade: 1,
    lastGrade: 0,
    group: null,
    lastGroup: null,
    titles: [],
    wornTitleId: 0,
    passPoints: {},
    entered: [],
    settlements: [],
    lastRecordId: 0,
  };
}
