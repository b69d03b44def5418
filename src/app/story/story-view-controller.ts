import { AssetsManager } from '../../core/assets/assets-manager';
import { registered, tween } from '../../engine';
import { BaseViewController } from '../../ui';
import type { StoryView } from './story-view';

/**
 * Shows the story that a new player sees in the first minute. Players who have seen it start on the
 * main screen.
 */
@registered('StoryViewController')
export class StoryViewController extends BaseViewController<StoryView> {
  private resolveEnd: () => void = () => {};
  private readonly ending = new Promise<void>((resolve) => {
    this.resolveEnd = resolve;
  });

  /**
   * Resolves when the story's first page is visible. The story is the root view, so it is usually
   * there already.
   */
  async showMeTheCampy(): Promise<void> {
    if (!this.view?.isValid()) await this.viewManager.placeView(this);
  }

  /**
   * Loads the sounds of the later pages. Call this only when the player sees the first page, so that
   * the sounds don't delay its picture.
   */
  preloadPageSounds(): void {
    void this.view?.loadSounds();
  }

  waitForEnd(): Promise<void> {
    return this.ending;
  }

  /** Called when the player has seen the whole story or has skipped it. */
  signalEnd(): void {
    this.resolveEnd();
  }

  /** Fades out the story. The main screen is ready behind it and becomes visible. */
  fadeOutAndClose(): void {
    const node = this.view?.node;
    if (!node?.isValid) return;
    node.addTouchBlock();
    tween(node)
      .to(0.4, { opacity: 0 })
      .call(() => {
        this.destroyView();
        this.deleteAllStoryAssetBundles();
      })
      .start();
  }

  /** Releases the story's pictures, because they are never needed again. */
  private deleteAllStoryAssetBundles(): void {
    AssetsManager.instance.safelyReleaseBundle('gameassets_views_story');
  }
}
