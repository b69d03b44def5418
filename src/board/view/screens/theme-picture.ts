import { AssetsManager } from '../../../core/assets/assets-manager';
import { loadWhileWanted } from '../../../core/assets/load-while-wanted';
import { fade, type Node, timers } from '../../../engine';

/** Seconds in which one gives way to another before the player's eyes. */
const FADE_SECONDS = 0.3;

/** The picture of the worn theme behind a board. Without one the lane is seen. */
export class ThemePicture {
  private wanted = '';
  private arrival: Promise<void> = Promise.resolve();
  private shown: Picture | null = null;

  constructor(
    private readonly holder: Node,
    private readonly lane?: Node,
  ) {}

  /** The old one stays until the new one is there, however long that takes. */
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
    const prefab = await loadWhileWanted(`The board's picture "${name}"`, load, isWanted);
    if (!prefab) return;
    const node = prefab.instantiate();
    const last = this.shown;
    this.shown = { name, node };
    const isSeen = this.holder.isAlreadyVisible;
    node.active = false;
    this.holder.addChild(node);
    fade(node, true, isSeen ? FADE_SECONDS : 0);
    if (isSeen) await timers.sleep(FADE_SECONDS);
    if (last) discard(last);
    // It would be drawn for nobody, and is 10 MB.
    if (this.lane && this.shown?.node === node) this.lane.active = false;
  }

  remove(): void {
    const { shown, lane } = this;
    if (!shown) return;
    this.shown = null;
    if (lane) lane.active = true;
    if (lane && this.holder.isAlreadyVisible) {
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
