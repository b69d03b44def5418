import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, playerRoute } from '../messages/feature';
import { gameKnowsRun } from './older-games';

function list(context: Context): object[] {
  const { calendar, now } = context;
  const activityList = calendar
    .shownNextOrLastRuns(now)
    .filter((run) => gameKnowsRun(context, run));
  return [pbMsg.NsActivityData.create({ activityList })];
}

/**
 * Sends the list of live events at each login. The game opens and closes them by its own clock, and
 * requests the list again when one of them has ended.
 */
export const activities: Feature = {
  routes: [playerRoute(pbMsg.EnMid.MID_NC_ACTIVITY_DATA, list)],
  addToLoginReply: list,
};
