import type { Activity } from '../../activities/activity';
import type { SavedRunId } from '../../activities/activity-controller';
import { ActivityManager } from '../../activities/activity-manager';
import type { ActivityType } from '../../activities/activity-type';
import { RunFlag } from '../../activities/run-flag';
import { type EventTheme, eventThemes } from '../../board/model/ports';
import { ThemeController } from '../../board/model/theme-controller';
import { tunables } from '../../config/tunables';
import { AudioManager } from '../../core/audio-manager';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { Scope } from '../../core/port';
import { startHooks } from '../../core/ports';
import { SDKManager } from '../../platform/sdk-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import type { GetType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';
import { eventPacks, renewQuota } from '../../store/gift-packs/pack-rules';
import { eventHooks } from './ports';

/** The properties of a live event that its windows and entrances need. */
export interface LiveEvent {
  /** Whether this player can play the event now. */
  readonly isActivityOpen: boolean;
  readonly activity: { readonly id: number | string; intervalToClose(): number } | null;
}

export type Diamonds = number;

export interface ThemeSettings
  extends Pick<EventTheme, 'themeId' | 'retiredThemeId' | 'isStrict' | 'isInviting'> {
  /**
   * Name of a saved flag: whether the game has already put the theme on in this run of the event.
   * After that, the player's own choice counts.
   */
  readonly preference: string;
}

const changes = [
  EventName.ACTIVITY_OPEN_STATUS_CHANGE,
  EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
  EventName.UP_LEVEL,
] as const;

/**
 * Base class for the rules of a live event. Its saved record belongs to one run, a period in which
 * the event is open, and contains that run's id. So a run is ended exactly once, however late the
 * player returns, and always before the next run begins.
 */
export abstract class EventController extends BaseController implements LiveEvent {
  abstract readonly activityType: pbMsg.EnActivityType;
  /** The board theme that the game puts on while the event is open. */
  protected readonly theme?: ThemeSettings;
  /** The event's rows in the gift pack table. Each run renews their purchase limits. */
  protected readonly packType?: ActivityType;
  /**
   * Whether the event's record is kept after play has closed, as long as the run is still shown.
   * Windows that are closing, claims and late saves may need it.
   */
  protected readonly outlastsPlay: boolean = false;
  /**
   * Sound folders to load in advance: a sound that is loaded only when it is needed plays too late.
   */
  protected readonly sounds: readonly string[] = [];

  private readonly openScope = new Scope();
  /**
   * Id of the event's run for which `installWhileOpen` was called, or empty while the event is
   * closed.
   */
  private openRun = '';

  abstract get activityId(): SavedRunId;

  /** Replaces the event's record with an empty one for this run. */
  protected abstract beginRun(activityId: string): void;

  /** Gives the player what is needed for a start, such as coins. Called right after `beginRun`. */
  protected giveWelcomeGift(): void {}

  /**
   * Pays the rewards that are still in the event's record, removes everything of the event from the
   * boards, and clears the record.
   */
  protected abstract wrapUpRun(): void;

  /**
   * Called when play has closed, if `outlastsPlay` is set. Removes those items from the boards that
   * are useless without the event. May be called several times.
   */
  protected endPlay(): void {}

  /**
   * Adds the timers, listeners and hooks that the event needs while it is open. The scope removes
   * them when the event closes.
   */
  protected installWhileOpen(_scope: Scope): void {}

  /**
   * The first run of this event in the server's list. It may not have opened yet, or may already be
   * over.
   */
  get activity(): Activity | null {
    return ActivityManager.instance.getActivityByType(this.activityType);
  }

  get playLevel(): number {
    return tunables.eventLevel;
  }

  get levelCanPlay(): boolean {
    return PlayerManager.instance.userData.level >= this.playLevel;
  }

  /**
   * Whether this player can see the event. That includes some time before it opens and after it has
   * closed.
   */
  get isActivityOnline(): boolean {
    return this.isAvailableToPlayer && (this.activity?.isOnline() ?? false);
  }

  /** Whether this player can play the event now. */
  get isActivityOpen(): boolean {
    return this.isAvailableToPlayer && (this.activity?.isOpenCanPlay() ?? false);
  }

  /**
   * Whether the event is open and its record belongs to the current run. For a moment after the
   * event has opened, the record is still that of the previous run, or empty.
   */
  isActivityValid(): boolean {
    return this.isActivityOpen && this.activityId === String(this.activity?.id);
  }

  /**
   * Whether the event has opened in this run and is still shown. That includes the day after play
   * has closed, when there is still something to see and to claim.
   */
  get isOpenOrStillShown(): boolean {
    return this.isActivityOnline && !this.activity?.isOnlineButNotOpen();
  }

  protected get isAvailableToPlayer(): boolean {
    return SDKManager.Pay.hasPay && this.levelCanPlay;
  }

  /**
   * Pays what is left when a run ends: the player owns the rewards at once, and sees them as soon
   * as no other window is open.
   */
  protected payAndShow(rewards: readonly pbMsg.RewardItem[], getType: GetType): void {
    if (rewards.length === 0) return;
    FunctionsUtils.takePbRewards(rewards, getType);
    eventHooks.paidOut.emit(rewards, this.activity?.activityName);
  }

  /** Overrides must call this method first. */
  protected override onInit(): void {
    this.scope.defer(() => this.openScope.dispose());
    if (!this.theme) return;
    const worn = new RunFlag(this.theme.preference, () => this);
    this.scope.add(eventThemes, {
      ...this.theme,
      isPlayable: () => this.isActivityOpen,
      isOver: () => !this.activity?.isOpenCanPlay(),
      get hasChangeTheme() {
        return worn.isSet;
      },
      set hasChangeTheme(value) {
        worn.isSet = value;
      },
    });
  }

  /** Overrides must call this method first. */
  protected override onGameStart(): void {
    for (const change of changes) {
      EventManager.instance.addListener(change, () => this.switchToOpenRun());
    }
    this.switchToOpenRun();
  }

  private switchToOpenRun(): void {
    const run = this.isActivityOpen ? String(this.activity?.id) : '';
    const hasChanged = run !== this.openRun;
    if (hasChanged) this.openScope.dispose();
    this.openRun = run;
    this.endOldRunAndBegin(run);
    if (!hasChanged) return;
    if (run) {
      this.openScope.add(startHooks.preloadBundles, () => this.sounds);
      this.installWhileOpen(this.openScope);
      eventHooks.opened.emit(this, this.openScope);
    }
    if (this.theme) {
      Entry.require(ThemeController).updateEventThemes();
      PlayerManager.sync();
    }
    Entry.getManager(AudioManager)?.updateFestivalMusic();
    EventManager.dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }

  private endOldRunAndBegin(openRun: string): void {
    const held = this.activityId;
    if (held === openRun) return;
    const isOver = (isGone: boolean) =>
      openRun !== '' || ActivityManager.instance.isOver(this.activityType, held, isGone);
    if (held && isOver(false)) {
      if (isOver(this.outlastsPlay)) this.wrapUpRun();
      else this.endPlay();
      PlayerManager.sync();
    }
    if (!openRun) return;
    if (this.packType) for (const pack of eventPacks(this.packType)) renewQuota(pack);
    this.beginRun(openRun);
    this.giveWelcomeGift();
    PlayerManager.sync();
  }
}
