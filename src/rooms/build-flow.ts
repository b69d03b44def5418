import { Entry } from '../core/entry';
import { Logger } from '../core/logger';
import { clock, stage, timers } from '../engine';
import { PlayerManager } from '../player/player-manager';
import { ResourceType } from '../player/resource-type';
import { UpLevelViewController } from '../ui/level/up-level-view-controller';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';
import { roomPorts } from './ports';
import { isPageCovered } from './screen-obstacles';
import { showGameUI } from './screen-space';

/** Seconds for which the player sees what was built before the window of a new level covers it. */
const SECONDS_TO_LOOK = 2;
/** Seconds before something new comes up. */
const PAUSE = 0.5;

/** What a room leads to when all in it stands: a celebration, the next room, a story. */
export type Finale = () => Promise<unknown>;

/**
 *     idle ──► arriving ──► levels ──► finale ──► pause ──► idle
 *                 ▲            │          │         │
 *                 └────────────┴──────────┴─────────┘  something else was bought
 */
type BuildState =
  | 'idle'
  /** Objects that are paid come into the room. */
  | 'arriving'
  /** All stand: the player looks at them, then at the new levels. */
  | 'levels'
  | 'finale'
  /** The player is free to do anything. Then a guide, or what a new level offers, may come up. */
  | 'pause';

/**
 * All that follows on a purchase, one thing after the other. What is bought meanwhile joins in. A step
 * that fails or finds nobody there costs only itself: the flow always comes to its end.
 */
export class BuildFlow {
  private state: BuildState = 'idle';
  private readonly arrivals: Promise<void>[] = [];
  private finale: Finale | null = null;

  /** `finaleOf` is asked when all stands; null: nothing follows. */
  constructor(private readonly finaleOf: () => Finale | null) {}

  /** The screen belongs to it: nothing else may come up by itself. */
  get isRunning(): boolean {
    return this.state !== 'idle' && this.state !== 'pause';
  }

  /** `arrival` never fails. Settles when all stands and the windows of new levels are closed. */
  async addArrival(arrival: Promise<void>): Promise<void> {
    this.arrivals.push(arrival);
    this.ensureRunning();
    const isBeingSeen = () => this.state === 'arriving' || this.state === 'levels';
    while (this.arrivals.includes(arrival) || isBeingSeen()) await timers.sleep(0);
  }

  /** Leads on without a new object, unless a finale is due or playing already. Settles after it. */
  async playFinale(finale: Finale): Promise<void> {
    this.finale ??= finale;
    this.ensureRunning();
    while (this.isRunning) await timers.sleep(0);
  }

  private ensureRunning(): void {
    const isAsleep = this.state === 'idle';
    if (!this.isRunning) this.state = 'arriving';
    if (isAsleep) void this.run();
  }

  private async run(): Promise<void> {
    const game = Entry.instance;
    /** Then all that this waits for is over at once. */
    const hasEnded = () => Entry.instance !== game;
    let hasNewLevel = false;
    while (this.isRunning) {
      this.state = 'arriving';
      while (this.arrivals.length > 0) await this.arrivals.shift();
      if (hasEnded()) return;
      this.finale ??= this.finaleOf();
      // Before a finale the screen stays with the room.
      if (!this.finale) showGameUI();

      this.state = 'levels';
      await letPlayerLook(this.finale !== null);
      if (this.arrivals.length > 0) continue;
      if (await attempt(showLevelWindows)) hasNewLevel = true;
      if (this.arrivals.length > 0) continue;

      this.state = 'finale';
      if (this.finale) {
        // While the gifts of a new level flew, the counters could be tapped.
        await untilPageIsFree();
        if (hasEnded()) return;
        await attempt(this.finale);
        if (hasEnded()) return;
        this.finale = null;
        showGameUI();
      }
      if (this.arrivals.length > 0) continue;

      this.state = 'pause';
      await timers.sleep(PAUSE);
    }
    this.state = 'idle';
    if (!roomPorts.checkMainBuildRoomGuide() && hasNewLevel) roomPorts.executeLevelUpProcess();
  }
}

async function attempt<T>(step: () => Promise<T>): Promise<T | null> {
  try {
    return await step();
  } catch (error) {
    Logger.error('A step of building was cut short:', error);
    return null;
  }
}

/**
 * Lets the player see what was built, if the window of a new level is about to cover it; a tap is
 * enough. Neither that window nor a finale comes before the experience has reached its counter.
 */
async function letPlayerLook(hasFinale: boolean): Promise<void> {
  const hasNewLevel = PlayerManager.instance.unannouncedLevels.length > 0;
  if (!hasNewLevel && !hasFinale) return;
  const status = Entry.require(StatusBarViewController);
  const end = clock.time + (hasNewLevel ? SECONDS_TO_LOOK : 0);
  while (clock.time < end && !stage.touches.isBusy) await timers.sleep(0);
  while (status.isOnItsWay(ResourceType.Exp)) await timers.sleep(0);
  await untilPageIsFree();
}

/** What comes up then comes neither under a finger nor over another window or behind the curtain. */
async function untilPageIsFree(): Promise<void> {
  while (stage.touches.isBusy || isPageCovered()) await timers.sleep(0);
}

/**
 * Returns whether there was a new level, once the last window for it is closed and its gifts have
 * reached the tab bar, which leaves before a finale.
 */
async function showLevelWindows(): Promise<boolean> {
  const status = Entry.require(StatusBarViewController);
  const hasRisen = await new Promise<boolean>((resolve) => status.checkUpLevel(resolve));
  // The start tells of levels, too.
  const windows = Entry.require(UpLevelViewController);
  while (windows.isBusy || status.isFlying) await timers.sleep(0);
  return hasRisen;
}
