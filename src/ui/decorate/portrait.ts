import { remoteFrames } from '../../core/assets/remote-frames';
import { Logger } from '../../core/logger';
import { Component, fade, Mask, Node, Sprite } from '../../engine';

/** Of an avatar's picture: the disc inside its frame. */
const DISC = 108 / 128;

/** A profile picture of the host, laid over the avatar on its node for as long as it is there. */
export class Portrait extends Component {
  private url = '';
  private disc: Node | null = null;

  /** An empty address leaves the avatar bare, as does a picture that does not come. */
  async show(url: string): Promise<void> {
    if (url === this.url) return;
    this.clear();
    this.url = url;
    if (!url) return;
    try {
      const frame = await remoteFrames.load(url);
      // A list may have given the row to another player meanwhile, and also back again.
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
      // The next showing tries again.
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
