import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { stage } from '../../stage';
import { clock } from '../../time/clock';
import { setHost } from '../host';
import { Finger } from './finger';
import { NodeHost, type NodeHostOptions } from './node-host';
import { runUntil } from './until';

/**
 * Opens a screen without a browser, for tests and pictures. Its size is 750 × 1624 unless `options`
 * contains another one.
 */
export async function openScreen(options: NodeHostOptions = {}): Promise<Screen> {
  const host = new NodeHost(options);
  setHost(host);
  await stage.open();
  return new Screen(host);
}

export class Screen {
  readonly finger = new Finger(this);

  constructor(readonly host: NodeHost) {}

  /** Lets time pass in frames of a sixtieth of a second, at least one. */
  wait(seconds: number): void {
    for (let frame = 0; frame < Math.max(1, Math.round(seconds * 60)); frame++)
      clock.runFrame(1 / 60);
  }

  /** Runs frames until the promise resolves or rejects, and returns its result. */
  async runUntilSettled<T>(work: Promise<T>): Promise<T> {
    let settled = false;
    const settle = () => {
      settled = true;
    };
    work.then(settle, settle);
    while (!settled) {
      clock.runFrame(1 / 60);
      await new Promise((resolve) => setImmediate(resolve));
    }
    return work;
  }

  /** Runs frames until the condition is true. Use it for everything that no promise reports. */
  runUntil(condition: () => unknown): Promise<void> {
    return runUntil(condition);
  }

  async savePicture(path: string): Promise<void> {
    const { isWatched } = this.host;
    this.host.isWatched = true;
    // Asks for the whole screen to be drawn, because earlier frames may not have been drawn.
    if (!isWatched) stage.updateSize();
    stage.drawIfChanged();
    this.host.isWatched = isWatched;
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, this.host.surface.png());
  }
}
