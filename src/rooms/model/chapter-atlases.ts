import { AssetsManager } from '../../core/assets/assets-manager';
import type { Atlas } from '../../engine';
import { RoomResourceLoader } from './room-resource-loader';

const pathOf = (chapter: number): string =>
  RoomResourceLoader.chapterResourcePath(chapter + 1, 'highlight');

/** Pictures of the finished rooms: an atlas for each chapter, held while the map may show it. */
export class ChapterAtlases {
  private readonly held = new Map<number, Promise<Atlas>>();

  /** The next call after a failure tries again. */
  get(chapter: number): Promise<Atlas> {
    const present = this.held.get(chapter);
    if (present) return present;
    const load = AssetsManager.instance.loadAtlasAsync(pathOf(chapter));
    this.held.set(chapter, load);
    load.catch(() => {
      if (this.held.get(chapter) === load) this.held.delete(chapter);
    });
    return load;
  }

  /** Lets go of all others. */
  keep(isNeeded: (chapter: number) => boolean = () => false): void {
    for (const [chapter, load] of [...this.held]) {
      if (isNeeded(chapter)) continue;
      this.held.delete(chapter);
      load.then(
        () => AssetsManager.release(pathOf(chapter), 'atlas'),
        () => {},
      );
    }
  }
}
