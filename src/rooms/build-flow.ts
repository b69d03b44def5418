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

/**
 * Seconds for which the player sees the built object before the window of a new level covers it. A
 * touch ends them early.
 */
const SECONDS_TO_LOOK = 2;
/** Seconds without anything new on the screen before a guide or an offer may open. */
const PAUSE = 0.5;

/**
 * Shows what follows when the player has built everything in a room: a celebration, the next room
 * or a story.
 */
export type Finale = () => Promise<unknown>;

/**
 *     idle ──► arriving ──► levels ──► finale ──► pause ──► idle
 *                 ▲            │          │         │
 *                 └────────────┴──────────┴─────────┘  something else was bought
 */
type BuildState =
  | 'idle'
  /** Objects that are paid for appear in the room. */
  | 'arriving'
  /**
   * All paid objects have appeared. The player looks at them, and then sees the windows of new
   * levels.
   */
  | 'levels'
  | 'finale'
  /**
   * The player can do anything. After the pause, a guide may start, or the offers of a new level
   * may open.
   */
  | 'pause';

/**
 * Shows everything that follows a purchase in a room, one thing after the other. Objects that are
 * bought meanwhile join the same flow. If a step fails, it is skipped, so the flow always reaches
 * its end.
 */
export class BuildFlow {
  private state: BuildState = 'idle';
  private readonly arrivals: Promise<void>[] = [];
  private finale: Finale | null = null;

  /**
   * `finaleOf` is called when all bought objects have appeared. It returns what to show after that,
   * such as a celebration, or null if there is nothing.
   */
  constructor(private readonly finaleOf: () => Finale | null) {}

  /** Whether the flow needs the screen to itself, so that nothing else may open without a tap. */
  get isRunning(): boolean {
    return this.state !== 'idle' && this.state !== 'pause';
  }

  /**
   * Waits until a bought object has appeared in the room, then shows the windows of new levels.
   * `objectArrival` resolves when the object has appeared, and must never reject. The returned
   * promise resolves when the windows are closed and all objects that were bought meanwhile have
   * appeared, too.
   */
  async showNewLevelsAfter(objectArrival: Promise<void>): Promise<void> {
    this.arrivals.push(objectArrival);
    this.startUnlessRunning();
    const isBeingSeen = () => this.state === 'arriving' || this.state === 'levels';
    while (this.arrivals.includes(objectArrival) || isBeingSeen()) await timers.sleep(0);
  }

  /**
   * Plays a finale (such as the way to the next room) although nothing was built, unless another
   * finale is waiting or playing. Resolves after the finale.
   */
  async playFinale(finale: Finale): Promise<void> {
    this.finale ??= finale;
    this.startUnlessRunning();
    while (this.isRunning) await timers.sleep(0);
  }

  private startUnlessRunning(): void {
    const isAsleep = this.state === 'idle';
    if (!this.isRunning) this.state = 'arriving';
    if (isAsleep) void this.showLevelsAndFinale();
  }

  private async showLevelsAndFinale(): Promise<void> {
    const game = Entry.instance;
    /**
     * Whether the game was closed or restarted. Everything that this function waits for then
     * resolves at once, so the function must stop by itself.
     */
    const hasEnded = () => Entry.instance !== game;
    let hasNewLevel = false;
    while (this.isRunning) {
      this.state = 'arriving';
      while (this.arrivals.length > 0) await this.arrivals.shift();
      if (hasEnded()) return;
      this.finale ??= this.finaleOf();
      // If a finale follows, the buttons and counters stay hidden until it is over.
      if (!this.finale) showGameUI();

      this.state = 'levels';
      await letPlayerLook(this.finale !== null);
      if (this.arrivals.length > 0) continue;
      if (await attempt(showLevelWindows)) hasNewLevel = true;
      if (this.arrivals.length > 0) continue;

      this.state = 'finale';
      if (this.finale) {
        // The counters can be tapped while the gifts of a new level fly to them, so the player may
        // have opened a window.
        await untilPageIsFree();
        if (hasEnded()) return;
        await attempt(this.finale);
        if (hasEnded()) return;
        this.finale = null;
        // After a celebration, the player should see the new room, not the offers of a new level.
        hasNewLevel = false;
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
    Logger.error('Something that follows a purchase in the room failed and was skipped:', error);
    return null;
  }
}

/**
 * Gives the player time to look at the built object before the window of a new level covers it. A
 * touch ends this time. The function also waits until the gained experience has reached its
 * counter, because neither that window nor a finale may begin earlier.
 */
async function letPlayerLook(hasFinale: boolean): Promise<void> {
  const hasNewLevel = PlayerManager.instance.unannouncedLevels.length > 0;
  if (!hasNewLevel && !hasFinale) return;
  const status = Entry.require(StatusBarViewController);
  const end = clock.time + (hasNewLevel ? SECONDS_TO_LOOK : 0);
  while (clock.time < end && !stage.touches.isTappingOrDragging) await timers.sleep(0);
  while (status.isOnItsWay(ResourceType.Exp)) await timers.sleep(0);
  await untilPageIsFree();
}

/**
 * Waits until no finger is on the screen and nothing covers the page, so that the next window
 * doesn't open under a finger, over another window or behind the curtain.
 */
async function untilPageIsFree(): Promise<void> {
  while (stage.touches.isTappingOrDragging || isPageCovered()) await timers.sleep(0);
}

/**
 * Shows the windows of new levels and returns whether there were any. Waits until the last window
 * is closed and its gifts have reached the tab bar, because a finale hides the tab bar.
 */
async function showLevelWindows(): Promise<boolean> {
  const status = Entry.require(StatusBarViewController);
  const hasRisen = await new Promise<boolean>((resolve) => status.checkUpLevel(resolve));
  // The start of the game also opens windows for new levels. Wait for those, too.
  const windows = Entry.require(UpLevelViewController);
  while (windows.isBusy || status.isFlying) await timers.sleep(0);
  return hasRisen;
}
