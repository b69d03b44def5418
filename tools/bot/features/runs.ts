import type { Activity } from '../../../src/activities/activity';
import { ActivityManager } from '../../../src/activities/activity-manager';
import { Mailbox } from '../../../src/activities/mail/mailbox';
import { PlayerManager } from '../../../src/player/player-manager';
import { defineBotFeature } from '../feature';
import { amountsOf } from '../paying';

/** In ms: a list from before the server's restart can be slow, and is looked at when the game has started. */
const SLOW_START = 600_000;

/** Whatever the host does to the calendar, a run lasts until its end, and pays what it owes by mail. */
export const feature = defineBotFeature(({ world, settlements, operator }) => {
  let checked: PlayerManager | null = null;
  const seen = new Set<string>();
  /** When the server told of them. Each of its lists makes new ones. */
  const announcedAt = new WeakMap<Activity, number>();

  /** One that was only planned may be left out of the next calendar, and the game hears of that late. */
  function isPromised(activity: Activity): boolean {
    const told = announcedAt.get(activity) ?? world.now;
    announcedAt.set(activity, told);
    const isBegun = told >= activity.startOpenTime * 1000;
    const isOfCalendar = told >= operator.calendarSince + SLOW_START;
    return (isBegun || isOfCalendar) && activity.isOpenCanPlay();
  }

  return {
    watch() {
      const open = ActivityManager.instance.getAllActivities().filter(isPromised);
      return (ledger) => {
        for (const { id, type, startOpenTime, endOpenTime } of open) {
          const now = ActivityManager.instance.getActivityById(String(id));
          const isCut = !now || now.endOpenTime < endOpenTime;
          const hasTime = world.now < endOpenTime * 1000;
          if (isCut && hasTime && operator.closedAt < startOpenTime * 1000) {
            ledger.add(`run ${id} of activity ${type} that ended early`, 1);
          }
        }
        // The mails come with each login.
        if (checked === PlayerManager.instance) return;
        checked = PlayerManager.instance;
        for (const { id, rewards } of Mailbox.instance.mails) {
          if (!seen.has(id)) settlements.receiveMail(amountsOf(rewards));
          seen.add(id);
        }
        for (const id of settlements.takeMissingMails(world.now))
          ledger.add(`no prize for ${id}`, 1);
      };
    },
  };
});
