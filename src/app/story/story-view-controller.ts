import { AssetsManager } from '../../core/assets/assets-manager';
import { registered, tween } from '../../engine';
import { BaseViewController } from '../../ui';
import type { StoryView } from './story-view';

/** The first minute of a new player; whoever has seen it begins in the lane. */
@registered('StoryViewController')
export class StoryViewController extends BaseViewController<StoryView> {
  private ended = false;
  private resolveEnd: () => void = () => {};
  private readonly ending = new Promise<void>((resolve) => {
    this.resolveEnd = resolve;
  });

  /** Settles when the first page can be seen. It is the root view, so it stands there by now. */
  async showMeTheCampy(): Promise<void> {
    if (!this.view?.isValid()) await this.viewManager.placeView(this);
  }

  waitForEnd(): Promise<void> {
    return this.ending;
  }

  /** The player has seen it, or wants to begin. */
  endStory(): void {
    if (this.ended) return;
    this.ended = true;
    this.resolveEnd();
  }

  /** Makes way for the main screen, which stands behind it. */
  fadeOut(): void {
    const node = this.view?.node;
    if (!node?.isValid) return;
    node.blockTouches();
    tween(node)
      .to(0.4, { opacity: 0 })
      .call(() => this.deleteAllStoryAssetBundles())
      .start();
  }

  /** Its pictures are never needed again. */
  deleteAllStoryAssetBundles(): void {
    if (!this.view || this.view.node.opacity > 0) return;
    this.destroyView();
    AssetsManager.instance.safelyReleaseBundle('gameassets_views_story');
  }
}
