import type { Activity } from '../../activities/activity';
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

/** What windows and entrances need to know of an event. */
export interface LiveEvent {
  /** This player can play it now. */
  readonly isActivityOpen: boolean;
  readonly activity: { readonly id: number | string; intervalToClose(): number } | null;
}

export interface ThemeSettings extends Pick<EventTheme, 'themeId' | 'retiredThemeId' | 'isStrict'> {
  /** With the run's id: the theme was put on once in this run. */
  readonly preference: string;
  /** While this holds, each start of the game puts it on again. */
  readonly isInviting?: () => boolean;
}

const changes = [
  EventName.ACTIVITY_OPEN_STATUS_CHANGE,
  EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
  EventName.UP_LEVEL,
] as const;

/**
 * The rules of an event, whose record belongs to one run. The record itself says which: so a run is
 * ended exactly once, however late the player comes back, and always before the next one begins.
 */
export abstract class EventController extends BaseController implements LiveEvent {
  abstract readonly activityType: pbMsg.EnActivityType;
  /** The board that the player wears while it is open. */
  protected readonly theme?: ThemeSettings;
  /** Its rows of the gift table, whose limits each run renews. */
  protected readonly packType?: ActivityType;
  /** The record stays for as long as the run is shown: for a closing window, a claim, or a late save. */
  protected readonly outlastsPlay: boolean = false;
  /** Folders that come to the device ahead: a sound that has to come from afar is heard too late. */
  protected readonly sounds: readonly string[] = [];

  private readonly openScope = new Scope();
  private boardTheme: EventTheme | null = null;
  /** The run for which `whileOpen` was called; empty while none is open. */
  private openRun = '';

  /** The run that the saved record belongs to; empty when there is none. */
  abstract get activityId(): string;

  /** Stores a clean record with this id. */
  protected abstract beginRun(activityId: string): void;

  /** Pays what the record still holds, takes all of the event off the boards, and clears the record. */
  protected abstract endRun(): void;

  /** With `outlastsPlay`: takes off the boards what is of no use after the close. It may come again. */
  protected endPlay(): void {}

  /** Timers, listeners and hooks of the time of play. The scope ends with that time. */
  protected installWhileOpen(_scope: Scope): void {}

  get activity(): Activity | null {
    return ActivityManager.instance.getActivityByType(this.activityType);
  }

  get playLevel(): number {
    return tunables.eventLevel;
  }

  get levelCanPlay(): boolean {
    return PlayerManager.instance.userData.level >= this.playLevel;
  }

  get isActivityOnline(): boolean {
    return this.isPlayerEligible && (this.activity?.isOnline() ?? false);
  }

  get isActivityOpen(): boolean {
    return this.isPlayerEligible && (this.activity?.isOpenCanPlay() ?? false);
  }

  /** It is open, and its record has begun: for a moment after the opening it has not. */
  isActivityValid(): boolean {
    return this.isActivityOpen && this.activityId === String(this.activity?.id);
  }

  /** Also on the day after the close, when there is still something to see and to claim. */
  get hasOpened(): boolean {
    return this.isActivityOnline && !this.activity?.isOnlineButNotOpen();
  }

  protected get isPlayerEligible(): boolean {
    return SDKManager.Pay.hasPay && this.levelCanPlay;
  }

  /** For `endRun`: the player has them at once, and sees them when the screen is free. */
  protected payOut(rewards: readonly pbMsg.RewardItem[], getType: GetType): void {
    if (rewards.length === 0) return;
    FunctionsUtils.takePbRewards(rewards, getType);
    eventHooks.paidOut.emit(rewards, this.activity?.activityName);
  }

  /** An override calls this first. */
  protected override onInit(): void {
    this.scope.defer(() => this.openScope.dispose());
    if (!this.theme) return;
    const { preference, isInviting } = this.theme;
    const worn = new RunFlag(preference, () => this);
    this.boardTheme = {
      ...this.theme,
      isPlayable: () => this.isActivityOpen,
      isOver: () => !this.activity?.isOpenCanPlay(),
      get hasChangeTheme() {
        return worn.isSet && !isInviting?.();
      },
      set hasChangeTheme(value) {
        worn.isSet = value;
      },
    };
    this.scope.add(eventThemes, this.boardTheme);
  }

  /** An override calls this first. */
  protected override onGameStart(): void {
    for (const change of changes) {
      EventManager.instance.addListener(change, () => this.updateOpenRun());
    }
    this.updateOpenRun();
  }

  private updateOpenRun(): void {
    const run = this.isActivityOpen ? String(this.activity?.id) : '';
    const hasChanged = run !== this.openRun;
    if (hasChanged) this.openScope.dispose();
    this.openRun = run;
    this.switchRecordTo(run);
    if (!hasChanged) return;
    if (run) {
      this.openScope.add(startHooks.preloadBundles, () => this.sounds);
      this.installWhileOpen(this.openScope);
      eventHooks.opened.emit(this, this.openScope);
    }
    if (this.boardTheme) {
      Entry.require(ThemeController).handleEventSwitch(this.boardTheme);
      PlayerManager.sync();
    }
    Entry.getManager(AudioManager)?.followFestival();
    EventManager.dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }

  private switchRecordTo(openRun: string): void {
    const held = this.activityId;
    if (held === openRun) return;
    const isOver = (isGone: boolean) =>
      openRun !== '' || ActivityManager.instance.isOver(this.activityType, held, isGone);
    if (held && isOver(false)) {
      if (isOver(this.outlastsPlay)) this.endRun();
      else this.endPlay();
      PlayerManager.sync();
    }
    if (!openRun) return;
    if (this.packType) for (const pack of eventPacks(this.packType)) renewQuota(pack);
    this.beginRun(openRun);
    PlayerManager.sync();
  }
}
