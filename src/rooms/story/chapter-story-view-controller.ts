import { HeldAssets } from '../../core/assets/held-assets';
import { Logger } from '../../core/logger';
import { type Atlas, registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { ChapterStory } from '../model/chapter-story';
import type { ChapterStoryView } from './chapter-story-view';

/** Shows the story at the beginning of a chapter, and the ending after the last room. */
@registered('ChapterStoryViewController')
export class ChapterStoryViewController extends BaseViewController<ChapterStoryView> {
  private readonly pictures = new HeldAssets();

  /**
   * Loads the window and the pictures of a story. Returns null if that fails; the next call tries
   * again.
   */
  async preloadChapterResources({ atlasPath: path }: ChapterStory): Promise<Atlas | null> {
    this.pictures.release((held) => held === path);
    try {
      const [pictures] = await Promise.all([
        this.pictures.load(path, 'atlas'),
        this.viewManager.preloadViewController(this),
      ]);
      return pictures;
    } catch (error) {
      Logger.warn(`The story "${path}" can't be loaded:`, error);
      return null;
    }
  }

  /**
   * Returns true when the player has read or skipped the story. The last page stays on the screen
   * until `close` is called, so that the caller can change the scene behind it.
   */
  showChapterStory(story: ChapterStory, pictures: Atlas): Promise<boolean> {
    return new Promise((onEnd) =>
      this.showView({ story, pictures, onEnd }, (_, ok) => {
        if (!ok) onEnd(false);
      }),
    );
  }

  /** Destroys the window and releases the pictures, because each story is shown only once. */
  close(): void {
    this.destroyView();
    this.pictures.release();
  }
}
