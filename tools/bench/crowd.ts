import { CALENDAR_START } from '../../content/calendar';
import {
  settleAndUpdateCompetitor,
  updateCompetitorFromSave,
} from '../../server/features/ranks/settled-rankings';
import { limits } from '../../server/limits';
import type { Context } from '../../server/messages/feature';
import { ReplyLog, replyKey } from '../../server/messages/reply-log';
import { createDispatcher } from '../../server/start-server';
import { Store } from '../../server/store/store';
import { DAY } from '../../src/core/calendar-time';
import { DataKeys, encodeArea } from '../../src/player/record-areas';
import { pbMsg } from '../../src/protocol/messages';
import type { Login } from './client';
import { yearOldRecord } from './year-old';

/**
 * The Monday at 0:00 on which a week ends, in seconds since 1970. A run of the butterfly event is
 * open at that time.
 */
export const WEEK_END = CALENDAR_START + (28 * 30 + 7) * DAY - 5 * 3600;
/** The time at which the players join: the evening before. */
const EVENING = WEEK_END - 3600;
export const BUTTERFLY_EVENT = pbMsg.EnActivityType.ACTIVITY_TYPE_BUTTERFLY;

const AT_ONCE = 50;

/**
 * The board takes up most of a record after some weeks. All players have the same one, because
 * encoding it for each of them would take as long as everything else.
 */
const board = encodeArea('boardData', yearOldRecord.boardData!);

/** Number of each player's stored replies that have content. The other replies are empty. */
const FULL_REPLIES = 4;

/**
 * Fills a data folder with players who take part in the league and in a live event. Uses the code
 * that also stores real players. Returns the logins of the first `known` players.
 */
export async function storePlayers(
  dataDir: string,
  count: number,
  known: number,
): Promise<Login[]> {
  const store = await Store.open(dataDir);
  const dispatcher = createDispatcher(store, {
    clock: () => EVENING * 1000,
    guestsPerHour: count,
  });
  const logins: Login[] = [];
  const add = async (context: Context) => {
    logins.push(...(await Promise.all(Array.from({ length: AT_ONCE }, () => addPlayer(context)))));
  };
  try {
    for (let added = 0; added < count; added += AT_ONCE) {
      await dispatcher.runAsServer(add);
      logins.length = Math.min(logins.length, known);
    }
  } finally {
    await dispatcher.shutDown();
    await store.close();
  }
  return logins;
}

async function addPlayer(context: Context): Promise<Login> {
  const { transaction, random } = context;
  const player = await context.createPlayer();
  const { uid } = player;
  const event = context.calendar.findOpenRun(BUTTERFLY_EVENT, context.now)?.activityId;
  const upTo = (most: number) => Math.ceil(most * random() ** 3);
  const played = pbMsg.UserData.fromObject({
    playerData: { level: 20, totalBornStar: upTo(20_000) },
    passCardData: { passCardDatas: [{ activityId: String(event), exp: upTo(1500) }] },
  });
  await settleAndUpdateCompetitor(context, player, (rankings) => {
    const { rankRegions } = context.tables;
    const { provinceNumber, cityNumber } = rankRegions[upTo(rankRegions.length) - 1]!;
    rankings.competitor.region = { provinceId: provinceNumber, cityId: cityNumber };
    return updateCompetitorFromSave(rankings, played);
  });
  player.replaceToken();
  player.storeAreas(played, [1, DataKeys.indexOf('passCardData') + 1], 1);
  transaction.write(`player!${uid}!area!03`, board);

  const replies = await ReplyLog.load(transaction, uid);
  for (let index = 0; index < limits.storedReplies; index++) {
    const msgId = `${uid}${index}`.padStart(32, '0');
    replies.add(msgId, index < FULL_REPLIES ? 'cached' : 'empty');
    if (index < FULL_REPLIES) transaction.write(replyKey(uid, msgId), Buffer.alloc(400));
  }
  return { uid, token: player.token };
}
