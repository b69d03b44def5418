import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { stage } from '../../stage';
import { clock } from '../../time/clock';
import { setHost } from '../host';
import { Finger } from './finger';
import { NodeHost, type NodeHostOptions } from './node-host';
import { runUntil } from './until';

/** A screen without a browser, for tests and pictures: 750 × 1624 unless told otherwise. */
export async function openScreen(options: NodeHostOptions = {}): Promise<Screen> {
  const host = new NodeHost(options);
  setHost(host);
  await stage.open();
  return new Screen(host);
}

export class Screen {
  readonly finger = new Finger(this);

  constructor(readonly host: NodeHost) {}

  /** Lets time pass in frames of a sixtieth of a second. */
  wait(seconds: number): void {
    for (let frame = 0; frame < Math.max(1, Math.round(seconds * 60)); frame++) clock.step(1 / 60);
  }

  /** Runs frames until something is loaded, replied to or over. */
  async runUntilSettled<T>(work: Promise<T>): Promise<T> {
    let settled = false;
    const settle = () => {
      settled = true;
    };
    work.then(settle, settle);
    while (!settled) {
      clock.step(1 / 60);
      await new Promise((resolve) => setImmediate(resolve));
    }
    return work;
  }

  /** The same for what no promise tells. */
  runUntil(condition: () => unknown): Promise<void> {
    return runUntil(condition);
  }

  async savePicture(path: string): Promise<void> {
    const { isWatched } = this.host;
    this.host.isWatched = true;
    // All of it, for earlier frames may be missing.
    if (!isWatched) stage.updateSize();
    stage.draw();
    this.host.isWatched = isWatched;
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, this.host.surface.png());
  }
}
