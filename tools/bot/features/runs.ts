import type { Activity } from '../../../src/activities/activity';
import { ActivityManager } from '../../../src/activities/activity-manager';
import { Mailbox } from '../../../src/activities/mail/mailbox';
import { PlayerManager } from '../../../src/player/player-manager';
import { defineBotFeature } from '../feature';
import { amountsInBooks } from '../paying';

/**
 * Milliseconds after a restart of the server in which the game may still use the old list of live
 * events: a reply can be slow, and is only read once the game has started.
 */
const SLOW_START = 600_000;

/**
 * Checks that each run of a live event lasts until its end, whatever the server's operator does to
 * the calendar, and that prizes come by mail if nobody has claimed them.
 */
export const feature = defineBotFeature(({ world, settlements, operator }) => {
  let checked: PlayerManager | null = null;
  const seen = new Set<string>();
  /**
   * When the game received each live event from the server. Every new list contains new objects, so
   * an event that is sent again gets a new time.
   */
  const announcedAt = new WeakMap<Activity, number>();

  /**
   * Whether the run must last until its planned end: it had begun when the game received it, or it
   * comes from the current calendar. Any other run may be missing from a newer calendar that the
   * game hasn't received yet.
   */
  function isPromised(activity: Activity): boolean {
    const told = announcedAt.get(activity) ?? world.now;
    announcedAt.set(activity, told);
    const isBegun = told >= activity.startOpenTime * 1000;
    const isOfCalendar = told >= operator.calendarSince + SLOW_START;
    return (isBegun || isOfCalendar) && activity.isOpenCanPlay();
  }

  return {
    explainChangesFromNow() {
      const open = ActivityManager.instance.getAllActivities().filter(isPromised);
      return (ledger) => {
        for (const { id, type, startOpenTime, endOpenTime } of open) {
          const now = ActivityManager.instance.getActivityById(String(id));
          const isCut = !now || now.endOpenTime < endOpenTime;
          const hasTime = world.now < endOpenTime * 1000;
          if (isCut && hasTime && operator.closedAt < startOpenTime * 1000) {
            ledger.add(`run ${id} of live event ${type} that ended early`, 1);
          }
        }
        // New mails only arrive with a login.
        if (checked === PlayerManager.instance) return;
        checked = PlayerManager.instance;
        for (const { id, rewards } of Mailbox.instance.mails) {
          if (!seen.has(id)) settlements.noteMail(amountsInBooks(rewards));
          seen.add(id);
        }
        for (const id of settlements.takeMissingMails(world.now))
          ledger.add(`missing mail with the prize for ${id}`, 1);
      };
    },
  };
});
