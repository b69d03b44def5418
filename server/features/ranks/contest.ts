import { type DecorateKind, decorations, ownedUntil } from '../../../src/player/decoration-catalog';
import type { pbMsg } from '../../../src/protocol/messages';
import type { Context } from '../../messages/feature';
import type { Player, SavedAreas } from '../../messages/player';
import { notedCauses } from '../lost-gifts';
import {
  type Competitor,
  type Contest,
  competitors,
  createContest,
  settlementCause,
} from './competitor';
import { countPassPoints, settleEvents } from './event-ranks';
import { canJoinLeague, publishWeekScore, settleWeek } from './league';
import { awardTitles, publishStars } from './peak';
import { weekAt } from './periods';

/**
 * Lets `work` see and change a player's standing. No job runs at the end of a day or week: scores
 * count for the period in which they arrive, so an ended list stays as it is, and whatever has ended
 * is settled here, on the player's next request.
 */
export async function withContest<T>(
  context: Context,
  player: Player,
  work: (contest: Contest) => T | Promise<T>,
): Promise<T> {
  const { transaction, now } = context;
  const stored = await competitors.getIfIntact(transaction, player.uid);
  const before = JSON.stringify(stored);
  const competitor = stored ?? newCompetitor(player.uid, weekAt(now));
  const contest = createContest(context, competitor);
  if (!stored) await takeFirstRecord(contest, await player.readRecord());
  const week = weekAt(now);
  if (competitor.week > week + 1) setWeekAside(competitor, week);
  else if (competitor.week < week && competitor.aside?.week === week) restoreWeek(competitor);
  else if (competitor.week < week) await beginWeek(contest);
  await settleEvents(contest);
  const result = await work(contest);
  if (JSON.stringify(competitor) !== before) competitors.put(transaction, player.uid, competitor);
  return result;
}

/** Takes the face and the scores from a save. It may lack any area, and no score ever falls. */
export async function updateFromRecord(contest: Contest, areas: SavedAreas): Promise<void> {
  const { competitor } = contest;
  const { face } = competitor;
  const { playerData, decorateInfo, resourceData, passCardData } = areas;
  if (decorateInfo) {
    // The choice outlives what was lent for a week. The first save of each session tells what is owned.
    const worn = (kind: DecorateKind) => {
      const id = decorateInfo[kind];
      const hasEnded =
        resourceData && ownedUntil(kind, id, resourceData.decorateList) <= contest.now;
      return knownDecoration(kind, hasEnded ? '' : id);
    };
    face.systemAvatar = worn('avatarId');
    face.avatarBox = worn('avatarBoxId');
    face.businessCard = worn('businessCardId');
  }
  if (resourceData) {
    // A store that was restored from a backup doesn't know what was claimed since.
    const given = notedCauses(resourceData);
    competitor.settlements = competitor.settlements.filter(
      (one) => !given.has(settlementCause(one)),
    );
  }
  if (playerData) face.level = playerData.level;
  const stars = playerData?.totalBornStar ?? 0;
  if (stars > competitor.stars) {
    competitor.stars = stars;
    competitor.starsAt = contest.now;
    publishStars(contest);
    if (canJoinLeague(contest)) await publishWeekScore(contest);
  }
  if (passCardData) await countPassPoints(contest, passCardData.passCardDatas);
}

/** Others get to see it, so it must be one of the game's. */
function knownDecoration(kind: DecorateKind, id: string): string {
  const all: readonly string[] = [...decorations[kind].free, ...decorations[kind].granted];
  return all.includes(id) ? id : decorations[kind].free[0];
}

/** A record from before the rankings: its stars were not earned in this week. */
async function takeFirstRecord(contest: Contest, record: pbMsg.UserData): Promise<void> {
  contest.competitor.lastWeek.stars = record.playerData?.totalBornStar ?? 0;
  await updateFromRecord(contest, record);
}

/**
 * The clock was wrong when the competitor's week began, or it is wrong now. Nobody can tell, so that week is
 * left as it is, in case that it comes back.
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

async function beginWeek(contest: Contest): Promise<void> {
  const { competitor } = contest;
  const { grade, group, stars, starsAt, region, titles, wornTitleId } = competitor;
  await settleWeek(contest);
  delete competitor.aside;
  const week = weekAt(contest.now);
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
  if (canJoinLeague(contest)) await awardTitles(contest, worn?.title);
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
