import { pbMsg } from '../../src/protocol/messages';
import { type Context, type Feature, forPlayer } from '../messages/feature';

const list = ({ calendar, now }: Context): object[] => [
  pbMsg.NsActivityData.create({ activityList: calendar.list(now) }),
];

/** The game follows its own clock, and asks again when a run has ended. */
export const activities: Feature = {
  routes: [forPlayer(pbMsg.EnMid.MID_NC_ACTIVITY_DATA, list)],
  onLogin: list,
};
