import { Entry } from '../../src/core/entry';
import { TickManager } from '../../src/core/tick-manager';
import { clock, type Point } from '../../src/engine';
import type { CheckerName } from '../../src/guide/guide-defines';
import { isGuideRunning } from '../../src/guide/guide-gates';
import { GuideManager } from '../../src/guide/guide-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { followGuideHand } from '../../tools/bot/follow-guide';
import type { GameRun } from '../game/start-game';

export async function openBoard(run: GameRun): Promise<void> {
  run.screen.wait(1);
  Entry.require(TabBarManager).currentTabViewController?.showViewController(TabStage.Board);
  await run.runUntilShown('task_view');
}

/** Taps eight times at one place, five times a second, whatever appears there meanwhile. */
export async function tapRepeatedly(run: GameRun, at: string | Point): Promise<void> {
  const place = typeof at === 'string' ? { ...run.find(at)!.worldPosition } : at;
  for (let tap = 0; tap < 8; tap++) {
    run.finger.tap(place);
    const next = clock.time + 0.2;
    await run.runUntil(() => clock.time >= next);
  }
}

export function markGuidesUnseen(...names: readonly CheckerName[]): void {
  for (const name of names) PlayerManager.instance.userData.playerData.finishGuides.delete(name);
}

/** Waits for this guide, and does what its finger shows until it is over. */
export async function followGuide(run: GameRun, name: CheckerName): Promise<void> {
  const isRunning = () => isGuideRunning() && GuideManager.instance.runningChecker === name;
  await run.runUntil(isRunning);
  await run.runUntil(() => {
    if (isRunning()) followGuideHand(run.finger);
    return !isRunning();
  });
}

/** Sets the phone's clock ahead while the game stays open. */
export function setClockAhead(run: GameRun, seconds: number): void {
  TickManager.syncLocalTime(TickManager.timestamp + seconds);
  run.screen.wait(2);
}
