import { type Host, setHost } from './host/host';
import { stage } from './stage';
import { clock } from './time/clock';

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

  // Well under a whole frame: a screen of 90 shows all its frames rather than 45.
  const shortest = (0.6 * 1000) / frameRate;
  let last = Number.NEGATIVE_INFINITY;
  host.run((milliseconds) => {
    if (milliseconds - last < shortest) return;
    last = milliseconds;
    clock.tick(milliseconds);
  });
}
