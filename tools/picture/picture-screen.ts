import { Screen } from '../../src/engine/host/node/open-screen';
import { stage } from '../../src/engine/index';
import type { PictureHost } from './content';
import { Flicker } from './flicker';

/**
 * A screen on which loading takes none of the game's time, so that a picture is the same even on a
 * busy machine.
 */
export class PictureScreen extends Screen {
  readonly flicker = new Flicker();

  constructor(override readonly host: PictureHost) {
    super(host);
  }

  /**
   * Advances the game frame by frame, so that code can continue after waiting for a file or for the
   * end of an animation.
   */
  async play(seconds: number): Promise<void> {
    // A `Finger` doesn't wait for the files that its touch has requested, so they are waited for
    // here.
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
    // Draws one frame in advance, because an enlarged text only finds out while it is drawn how
    // sharp it must be in the next frame.
    this.host.isWatched = true;
    stage.updateSize();
    stage.drawIfChanged();
    await super.savePicture(path);
  }

  private async step(): Promise<void> {
    this.wait(1 / 60);
    this.flicker.checkFrame();
    await this.host.waitUntilLoaded();
  }
}
