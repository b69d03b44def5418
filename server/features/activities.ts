import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, forPlayer } from '../messages/feature';
import { canPlay } from './older-games';

function list(context: Context): object[] {
  const { calendar, now } = context;
  const activityList = calendar.list(now).filter((run) => canPlay(context, run));
  return [pbMsg.NsActivityData.create({ activityList })];
}

/** The game follows its own clock, and asks again when a run has ended. */
export const activities: Feature = {
  routes: [forPlayer(pbMsg.EnMid.MID_NC_ACTIVITY_DATA, list)],
  onLogin: list,
};
