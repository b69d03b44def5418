import { pbMsg } from '../../src/protocol/messages';
import type { Feature } from '../messages/feature';

/** The game learns the calendar at each login, and follows its own clock from then on. */
export const activities: Feature = {
  onLogin: ({ calendar, now }) => [
    pbMsg.NsActivityData.create({ activityList: calendar.list(now) }),
  ],
};
