import { Screen } from '../../src/engine/host/node/open-screen';
import { stage } from '../../src/engine/index';
import type { PictureHost } from './content';
import { Flicker } from './flicker';

/** Loading takes none of the game's time here, so a picture is the same on a busy machine. */
export class PictureScreen extends Screen {
  readonly flicker = new Flicker();

  constructor(override readonly host: PictureHost) {
    super(host);
  }

  /** Frame by frame, so that what waits for a file or for the end of a motion goes on. */
  async play(seconds: number): Promise<void> {
    // A finger moves on without a look at what its touch has asked for.
    await this.host.waitUntilLoaded();
    for (let frame = 0; frame < seconds * 60; frame++) await this.step();
  }

  override async runUntilSettled<T>(work: Promise<T>): Promise<T> {
    let settled = false;
    const settle = () => {
      settled = true;
    };
    work.then(settle, settle);
    while (!settled) await this.step();
    return work;
  }

  override async savePicture(path: string): Promise<void> {
    // Enlarged texts learn from one drawn frame how fine they must be in the next.
    this.host.isWatched = true;
    stage.updateSize();
    stage.draw();
    await super.savePicture(path);
  }

  private async step(): Promise<void> {
    this.wait(1 / 60);
    this.flicker.checkFrame();
    await this.host.waitUntilLoaded();
  }
}
