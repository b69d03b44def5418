import { bundles } from './assets/bundles';
import { downloadQueue } from './assets/fetch-file';
import { type Host, setHost } from './host/host';
import { tweens } from './motion/tweens';
import { stage } from './stage';
import { clock } from './time/clock';
import { framePace } from './time/frame-pace';
import { lifetime } from './time/lifetime';
import { timers } from './time/timers';

/**
 * Seconds after a touch in which every frame is shown, so that everything that the touch causes
 * moves smoothly.
 */
const AFTER_TOUCH = 2;

/**
 * How much too early the next frame may be drawn, as a part of a frame's length. Without this
 * tolerance, screens with 90 or 100 frames a second would show only every second frame. The value
 * keeps the limit away from the frame lengths of usual screens. Otherwise, tiny variations would
 * make the game alternate between every frame and every second one.
 */
const EARLY = 0.45;

export interface StartOptions {
  /**
   * Frames per second that the game aims for. If the screen is much faster, the game uses only
   * every second or third frame of the screen.
   */
  readonly frameRate?: number;
}

/** Opens the screen on a host. From then on, frames run and touches are handled. */
export async function startEngine(
  host: Host,
  { frameRate = 60 }: StartOptions = {},
): Promise<void> {
  setHost(host);
  await stage.open();
  host.events.on('hide', () => host.sound.setMuted(true));
  host.events.on('show', () => host.sound.setMuted(false));

  const wake = (): void => framePace.ensureFullRate(AFTER_TOUCH);
  for (const input of ['pointer-down', 'pointer-move', 'pointer-up', 'wheel'] as const) {
    host.events.on(input, wake);
  }

  let last = Number.NEGATIVE_INFINITY;
  host.runFrames((milliseconds) => {
    if (milliseconds - last < ((framePace.screenFramesPerFrame - EARLY) * 1000) / frameRate) return;
    last = milliseconds;
    clock.runFrameAt(milliseconds);
  });
}

/**
 * Ends what is still running or waiting, as if the app were killed: no timer, tween or download
 * continues, and code that waits for one gets no answer.
 */
export function dropPendingWork(): void {
  lifetime.dropBoundCallbacks();
  timers.cancelAll();
  tweens.stopAll();
  bundles.forgetPendingLoads();
  downloadQueue.reset();
}
