import { AssetsManager } from '../../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../../core/assets/load-while-wanted';
import { fade, type Node, timers } from '../../../engine';

/** Seconds in which one picture fades into another, if the player can see them. */
const FADE_SECONDS = 0.3;

/**
 * The picture behind a board, as the current theme defines it. A theme without a picture shows the
 * default one, the lane.
 */
export class ThemePicture {
  private wanted = '';
  private arrival: Promise<void> = Promise.resolve();
  private shown: Picture | null = null;

  constructor(
    private readonly holder: Node,
    private readonly lane?: Node,
  ) {}

  /**
   * Loads a picture and shows it. The previous picture stays until then, however long that takes.
   */
  show(name: string): Promise<void> {
    if (name !== this.wanted) {
      this.wanted = name;
      this.arrival = this.loadAndShow(name);
    }
    return this.arrival;
  }

  private async loadAndShow(name: string): Promise<void> {
    if (!name || name === this.shown?.name) {
      if (!name) this.remove();
      return;
    }
    const isWanted = () => this.wanted === name && this.holder.isValid;
    const load = async () => {
      const loaded = await AssetsManager.instance.loadPrefabAsync(pathOf(name));
      if (!isWanted()) AssetsManager.release(pathOf(name), 'prefab');
      return loaded;
    };
    const prefab = await retryLoadWhileWanted(`The board's picture "${name}"`, load, isWanted);
    if (!prefab) return;
    const node = prefab.instantiate();
    const last = this.shown;
    this.shown = { name, node };
    const isSeen = this.holder.wasVisibleLastFrame;
    node.active = false;
    this.holder.addChild(node);
    fade(node, true, isSeen ? FADE_SECONDS : 0);
    if (isSeen) await timers.sleep(FADE_SECONDS);
    if (last) discard(last);
    // The new picture covers the lane (the default picture) completely, so the lane is hidden.
    // Drawing it as well would cost time and 10 MB of memory.
    if (this.lane && this.shown?.node === node) this.lane.active = false;
  }

  remove(): void {
    const { shown, lane } = this;
    if (!shown) return;
    this.shown = null;
    if (lane) lane.active = true;
    if (lane && this.holder.wasVisibleLastFrame) {
      fade(shown.node, false, FADE_SECONDS);
      timers.delay(FADE_SECONDS, () => discard(shown));
    } else discard(shown);
  }
}

interface Picture {
  readonly name: string;
  readonly node: Node;
}

function discard({ name, node }: Picture): void {
  node.destroy();
  AssetsManager.release(pathOf(name), 'prefab');
}

const pathOf = (name: string): string => `remote/-theme/-boardbg/${name}-5/theme`;
