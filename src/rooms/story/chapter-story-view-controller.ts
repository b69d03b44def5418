import { AssetsManager } from '../../core/assets/assets-manager';
import { Logger } from '../../core/logger';
import { type Atlas, registered } from '../../engine';
import { BaseViewController } from '../../ui';
import type { ChapterStory } from '../model/chapter-story';
import type { ChapterStoryView } from './chapter-story-view';

/** Tells the story that opens a chapter, and the ending after the last room. */
@registered('ChapterStoryViewController')
export class ChapterStoryViewController extends BaseViewController<ChapterStoryView> {
  private pictures: { readonly path: string; readonly load: Promise<Atlas | null> } | null = null;

  /** Loads the window and the pictures. Null when they can't be had; the next call retries. */
  preloadChapterResources({ atlasPath: path }: ChapterStory): Promise<Atlas | null> {
    if (this.pictures?.path === path) return this.pictures.load;
    this.releasePictures();
    const load = this.viewManager
      .preloadViewController(this)
      .then(() => AssetsManager.instance.loadAtlasAsync(path))
      .catch((error: unknown) => {
        Logger.warn(`The story "${path}" can't be loaded:`, error);
        if (this.pictures?.load === load) this.pictures = null;
        return null;
      });
    this.pictures = { path, load };
    return load;
  }

  /**
   * True when the player has read or skipped it. The last page stays on the screen until `close`,
   * so that the caller can change the scene behind it.
   */
  showChapterStory(story: ChapterStory, pictures: Atlas): Promise<boolean> {
    return new Promise((onEnd) =>
      this.showView({ story, pictures, onEnd }, (_, ok) => {
        if (!ok) onEnd(false);
      }),
    );
  }

  /** A story is told once: its window and pictures go. */
  close(): void {
    this.destroyView();
    this.releasePictures();
  }

  private releasePictures(): void {
    const { pictures } = this;
    this.pictures = null;
    void pictures?.load.then((atlas) => {
      if (atlas) AssetsManager.release(pictures.path, 'atlas');
    });
  }
}
