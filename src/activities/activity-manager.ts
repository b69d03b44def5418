import { tunable } from '../config/tunables';
import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { TickManager, TickTokSecond } from '../core/tick-manager';
import { registered } from '../engine';
import { PlayerManager } from '../player/player-manager';
import { playerPorts } from '../player/ports';
import type { pbMsg } from '../protocol/messages';
import { Activity } from './activity';

/** The activities that the login brought. From then on the clock alone opens and closes them. */
@registered('ActivityManager')
export class ActivityManager extends BaseManager {
  private activities: readonly Activity[] = [];
  private readonly lastSeen = new Map<Activity, { isOnline: boolean; isOpen: boolean }>();

  static get instance(): ActivityManager {
    return Entry.require(ActivityManager);
  }

  getAllActivities(): readonly Activity[] {
    return this.activities;
  }
  getActivityById(id: string): Activity | null {
    return this.activities.find((activity) => String(activity.id) === id) ?? null;
  }
  /** The first of its kind, whatever its state. */
  getActivityByType(type: pbMsg.EnActivityType): Activity | null {
    return this.activities.find((activity) => activity.type === type) ?? null;
  }
  getOnlineActivityByType(type: pbMsg.EnActivityType): Activity | null {
    return (
      this.activities.find((activity) => activity.type === type && activity.isOnline()) ?? null
    );
  }
  isActivityOpen(type: pbMsg.EnActivityType): boolean {
    return this.getActivityByType(type)?.isOpenCanPlay() ?? false;
  }

  /** The player has the level at which activities begin. */
  checkLevelIsOk(): boolean {
    return PlayerManager.instance.userData.level >= tunable('30031', 10);
  }

  /** Their present states count as known: no event is sent for them. */
  initActivityData(records: readonly pbMsg.Activity[]): void {
    this.activities = records.map(Activity.from);
    this.lastSeen.clear();
    for (const activity of this.activities) {
      this.lastSeen.set(activity, {
        isOnline: activity.isOnline(),
        isOpen: activity.isOpenCanPlay(),
      });
    }
  }

  protected override onInit(): void {
    this.initActivityData(playerPorts.loginResult()?.activities ?? []);
    TickManager.registerTickTokListener(TickTokSecond.S, this.checkActivityStatus, this);
  }

  private checkActivityStatus(): void {
    for (const [activity, seen] of this.lastSeen) {
      if (seen.isOnline !== activity.isOnline()) {
        seen.isOnline = !seen.isOnline;
        activity.dispathOnlineEvent();
      }
      if (seen.isOpen !== activity.isOpenCanPlay()) {
        seen.isOpen = !seen.isOpen;
        activity.dispathOpenEvent();
      }
    }
  }
}
