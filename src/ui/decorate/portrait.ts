import { remoteFrames } from '../../core/assets/remote-frames';
import { Logger } from '../../core/logger';
import { Component, fade, Mask, Node, Sprite } from '../../engine';

/** Diameter of the round part inside an avatar's frame, as a share of the avatar's width. */
const DISC = 108 / 128;

/** Covers the avatar on its node with the player's profile picture, once that has loaded. */
export class Portrait extends Component {
  private url = '';
  private disc: Node | null = null;

  /**
   * Shows the picture at `url`. If `url` is empty or the picture can't be loaded, the avatar stays
   * visible.
   */
  async show(url: string): Promise<void> {
    if (url === this.url) return;
    this.clear();
    this.url = url;
    if (!url) return;
    try {
      const frame = await remoteFrames.load(url);
      // While this picture was loading, a list may have reused the row for another player, and then
      // for this one again.
      if (url !== this.url || this.disc) return remoteFrames.release(url);
      const size = DISC * this.node.width;
      const picture = new Node('picture').setSize(size, size);
      picture.addComponent(Sprite).frame = frame;
      this.disc = new Node('portrait').setSize(size, size);
      this.disc.addComponent(Mask).shape = 'ellipse';
      this.disc.addChild(picture);
      this.disc.active = false;
      this.node.addChild(this.disc);
      fade(this.disc, true);
    } catch (error) {
      Logger.info(`A profile picture did not load: ${error}`);
      // Without the stored address, the next call tries to load the picture again.
      if (url === this.url) this.url = '';
    }
  }

  override dispose(): void {
    super.dispose();
    this.clear();
  }

  private clear(): void {
    if (this.disc) {
      this.disc.destroy();
      remoteFrames.release(this.url);
    }
    this.disc = null;
    this.url = '';
  }
}
