import { bundles } from './assets/bundles';
import { downloadPace } from './assets/fetch-file';
import { type Host, setHost } from './host/host';
import { tweens } from './motion/tweens';
import { stage } from './stage';
import { clock } from './time/clock';
import { framePace } from './time/frame-pace';
import { lifetime } from './time/lifetime';
import { timers } from './time/timers';

/** Seconds of full frames after a touch, for all that follows from it. */
const AFTER_TOUCH = 2;

/**
 * Share of a frame by which one may come early. A screen of 90 or 100 shows all its frames rather than 45
 * or 50. None of the usual rates has frames just that long: their trembling would show one, then two at a time.
 */
const EARLY = 0.45;

export interface StartOptions {
  /** Screens that could show many more frames a second than this show every second or third. */
  readonly frameRate?: number;
}

/** Opens the screen on a host. From here on frames run and fingers are felt. */
export async function startEngine(
  host: Host,
  { frameRate = 60 }: StartOptions = {},
): Promise<void> {
  setHost(host);
  await stage.open();
  host.events.on('hide', () => host.sound.setMuted(true));
  host.events.on('show', () => host.sound.setMuted(false));

  const wake = (): void => framePace.requestFullRate(AFTER_TOUCH);
  for (const input of ['pointer-down', 'pointer-move', 'pointer-up', 'wheel'] as const) {
    host.events.on(input, wake);
  }

  let last = Number.NEGATIVE_INFINITY;
  host.runFrames((milliseconds) => {
    if (milliseconds - last < ((framePace.screenFramesPerFrame - EARLY) * 1000) / frameRate) return;
    last = milliseconds;
    clock.tick(milliseconds);
  });
}

/** As when the app is killed: no timer, motion or load goes on, and nobody who waits for one is told. */
export function haltEngine(): void {
  lifetime.end();
  timers.cancelAll();
  tweens.stopAll();
  bundles.forgetLoads();
  downloadPace.reset();
}
