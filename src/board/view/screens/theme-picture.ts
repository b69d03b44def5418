import { AssetsManager } from '../../../core/assets/assets-manager';
import { loadWhileWanted } from '../../../core/assets/load-while-wanted';
import { fade, type Node } from '../../../engine';

/** The picture of the worn theme behind a board. Without one the lane is seen. */
export class ThemePicture {
  private wanted = '';
  private arrival: Promise<void> = Promise.resolve();
  private shown: { readonly name: string; readonly node: Node } | null = null;

  constructor(
    private readonly holder: Node,
    private readonly lane?: Node,
  ) {}

  /** The old one stays until the new one is there, however long that takes. */
  show(name: string): Promise<void> {
    if (name !== this.wanted) {
      this.wanted = name;
      this.arrival = this.bring(name);
    }
    return this.arrival;
  }

  private async bring(name: string): Promise<void> {
    if (!name || name === this.shown?.name) {
      if (!name) this.drop();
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
    // Over the lane it would show it through.
    const isFirst = !this.shown && !this.lane;
    node.active = !isFirst;
    this.holder.addChild(node);
    if (isFirst) fade(node, true);
    this.drop();
    this.shown = { name, node };
    // It would be drawn for nobody, and is 10 MB.
    if (this.lane) this.lane.active = false;
  }

  drop(): void {
    if (!this.shown) return;
    this.shown.node.destroy();
    AssetsManager.release(pathOf(this.shown.name), 'prefab');
    this.shown = null;
    if (this.lane) this.lane.active = true;
  }
}

const pathOf = (name: string): string => `remote/-theme/-boardbg/${name}-5/theme`;
