import { LevelChallengePassModel, SeasonCardGroupModel } from '../config/models';
import { tunables } from '../config/tunables';
import { withoutCountingAsPlay } from '../core/acts';
import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { TickManager } from '../core/tick-manager';
import { registered } from '../engine';
import { PlayerManager } from '../player/player-manager';
import { playerHooks, playerPorts } from '../player/ports';
import { askServer } from '../protocol/ask';
import { pbMsg } from '../protocol/messages';
import { Activity } from './activity';

/**
 * Seconds from the end of a run until the server is asked for the next one, because its clock may
 * be a little behind.
 */
const FIRST_REQUEST_DELAY = 2;
/** Seconds until the next attempt if the server didn't reply. */
const RETRY_DELAY = 60;

/**
 * Returns false for a card season or a cup whose content comes only with a later release. Otherwise
 * the player would see only half of it, such as a season's pass without its album.
 */
function isKnown({ type, activityParam: id }: pbMsg.Activity): boolean {
  if (id && type === pbMsg.EnActivityType.ACTIVITY_TYPE_MATCH_CARD) {
    return SeasonCardGroupModel.modelsArray.some(({ matchId }) => matchId === id);
  }
  if (id && type === pbMsg.EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP) {
    return LevelChallengePassModel.getModelById(id) !== undefined;
  }
  return true;
}

const knownActivities = (records: readonly pbMsg.Activity[]): Activity[] =>
  records.filter(isKnown).map(Activity.from);

/**
 * Knows all runs of live events that the server has reported: at the login, after a run has ended,
 * and after a long absence. In between, the clock alone opens and closes them.
 */
@registered('ActivityManager')
export class ActivityManager extends BaseManager {
  private activities: readonly Activity[] = [];
  private readonly announcedStates = new Map<Activity, { isOnline: boolean; isOpen: boolean }>();
  /**
   * Seconds until the server is asked for the list of runs; null while the list is known to be
   * complete.
   */
  private secondsToRequest: number | null = null;

  static get instance(): ActivityManager {
    return Entry.require(ActivityManager);
  }

  /** Whether the list contains all current runs, as far as the game knows. */
  get isUpToDate(): boolean {
    return this.secondsToRequest === null;
  }

  getAllActivities(): readonly Activity[] {
    return this.activities;
  }
  getActivityById(id: string): Activity | null {
    return this.activities.find((activity) => String(activity.id) === id) ?? null;
  }
  /** Returns the first run of this type, whatever its state. */
  getActivityByType(type: pbMsg.EnActivityType): Activity | null {
    return this.activities.find((activity) => activity.type === type) ?? null;
  }
  /** Returns the run that players can see, even before it opens and after it has closed. */
  getOnlineActivityByType(type: pbMsg.EnActivityType): Activity | null {
    return (
      this.activities.find((activity) => activity.type === type && activity.isOnline()) ?? null
    );
  }
  isActivityOpen(type: pbMsg.EnActivityType): boolean {
    return this.getActivityByType(type)?.isOpenCanPlay() ?? false;
  }

  /**
   * Returns whether a run has closed, or with `mustBeOffline` whether it has also disappeared from
   * the screen. A run that is missing from the server's list is over only if the server has
   * reported a later run of the same type. Otherwise it continues, and must not be settled.
   */
  isOver(type: pbMsg.EnActivityType, runId: string, mustBeOffline = false): boolean {
    const run = this.getActivityById(runId);
    if (run) return (mustBeOffline ? run.intervalToOffline() : run.intervalToClose()) === 0;
    return (this.getActivityByType(type)?.id ?? 0) > Number(runId);
  }

  /** Whether the player has reached the level from which live events can be played. */
  checkLevelIsOk(): boolean {
    return PlayerManager.instance.userData.level >= tunables.eventLevel;
  }

  /**
   * Replaces the list of runs without sending events: the current states of the runs count as
   * already announced.
   */
  initActivityData(records: readonly pbMsg.Activity[]): void {
    this.activities = knownActivities(records);
    this.announcedStates.clear();
    for (const activity of this.activities) {
      this.announcedStates.set(activity, {
        isOnline: activity.isOnline(),
        isOpen: activity.isOpenCanPlay(),
      });
    }
  }

  /**
   * Asks the server for the list after a long absence, because other runs may have begun. The reply
   * also sets the clock.
   */
  override onAppEnterForeground(): void {
    if (TickManager.mayClockBeLate) this.secondsToRequest = 0;
  }

  protected override onInit(): void {
    this.initActivityData(playerPorts.loginResult()?.activities ?? []);
    this.scope.add(playerHooks.secondPassed, (elapsed) => {
      this.checkActivityStatus();
      this.requestListWhenDue(elapsed);
    });
  }

  /** Sends an event for each run that has appeared, opened, closed or disappeared. */
  private checkActivityStatus(): void {
    for (const [activity, seen] of this.announcedStates) {
      if (seen.isOnline !== activity.isOnline()) {
        seen.isOnline = !seen.isOnline;
        if (!seen.isOnline) this.secondsToRequest ??= FIRST_REQUEST_DELAY;
        activity.dispatchOnlineStatusChange();
      }
      if (seen.isOpen !== activity.isOpenCanPlay()) {
        seen.isOpen = !seen.isOpen;
        activity.dispatchOpenStatusChange();
      }
    }
  }

  private requestListWhenDue(elapsed: number): void {
    if (this.secondsToRequest === null) return;
    this.secondsToRequest -= elapsed;
    if (this.secondsToRequest <= 0) void this.requestList();
  }

  private async requestList(): Promise<void> {
    this.secondsToRequest = RETRY_DELAY;
    const { reply } = await askServer(pbMsg.EnMid.MID_NC_ACTIVITY_DATA, pbMsg.NsActivityData);
    if (!reply) return;
    this.secondsToRequest = null;
    withoutCountingAsPlay(() => this.updateRunsAndSendEvents(reply.activityList));
  }

  /**
   * Replaces the list of runs. If a run has opened or ended meanwhile, the usual events are sent.
   */
  private updateRunsAndSendEvents(records: readonly pbMsg.Activity[]): void {
    const former = new Map(this.announcedStates);
    const isNamed = ({ type }: Activity) => records.some((record) => record.type === type);
    // Runs of types that are missing from the reply are kept.
    this.activities = [
      ...knownActivities(records),
      ...this.activities.filter((activity) => !isNamed(activity)),
    ];
    this.announcedStates.clear();
    for (const activity of this.activities) {
      const same = [...former.keys()].find(({ id }) => id === activity.id);
      const seen = same && former.get(same);
      this.announcedStates.set(activity, seen ?? { isOnline: false, isOpen: false });
      if (same) former.delete(same);
    }
    for (const [activity, seen] of former) {
      if (seen.isOnline) activity.dispatchOnlineStatusChange();
      if (seen.isOpen) activity.dispatchOpenStatusChange();
    }
    this.checkActivityStatus();
  }
}
