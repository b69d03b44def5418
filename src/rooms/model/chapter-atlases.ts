import { AssetsManager } from '../../core/assets/assets-manager';
import { Logger } from '../../core/logger';
import type { Atlas } from '../../engine';
import { RoomResourceLoader } from './room-resource-loader';

const pathOf = (chapter: number): string =>
  RoomResourceLoader.chapterResourcePath(chapter + 1, 'highlight');

/** Pictures of the finished rooms: an atlas for each chapter, held while the map may show it. */
export class ChapterAtlases {
  private readonly held = new Map<number, Promise<Atlas | null>>();

  /** Null when it can't be loaded; the next call retries. */
  get(chapter: number): Promise<Atlas | null> {
    const present = this.held.get(chapter);
    if (present) return present;
    const load = AssetsManager.instance.loadAtlasAsync(pathOf(chapter)).catch((error: unknown) => {
      Logger.warn(`Pictures of chapter ${chapter + 1}:`, error);
      if (this.held.get(chapter) === load) this.held.delete(chapter);
      return null;
    });
    this.held.set(chapter, load);
    return load;
  }

  /** Lets go of all others. */
  keep(isNeeded: (chapter: number) => boolean = () => false): void {
    for (const [chapter, load] of [...this.held]) {
      if (isNeeded(chapter)) continue;
      this.held.delete(chapter);
      void load.then((atlas) => {
        if (atlas) AssetsManager.release(pathOf(chapter), 'atlas');
      });
    }
  }
}
