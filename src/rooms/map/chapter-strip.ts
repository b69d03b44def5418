import { type Atlas, type Node, type Prefab, stage, tween } from '../../engine';
import { ChapterItem } from './chapter-item';
import { chapterModels, chapterNameAndProgress } from './chapter-map-data';

/** Distance between two neighbouring chapters in the row. */
const STEP = 184;

/**
 * The row of chapters below the map, with the selected one in the middle. Only chapters near the
 * selected one have nodes.
 */
export class ChapterStrip {
  private readonly items = new Map<number, ChapterItem>();
  private readonly spare: ChapterItem[] = [];
  private selected = -1;

  constructor(
    private readonly node: Node,
    private readonly prefab: Prefab,
    private readonly npcs: Atlas,
    private readonly onSelect: (index: number) => void,
  ) {}

  refresh(): void {
    for (const [index, item] of this.items) this.fill(item, index);
  }

  select(index: number, seconds = 0): void {
    if (index === this.selected) return;
    this.selected = index;
    const reach = Math.ceil(stage.size.width / 2 / STEP) + 1;
    for (const [other, item] of this.items) {
      if (Math.abs(other - index) <= 2 * reach) continue;
      this.items.delete(other);
      item.hide();
      this.spare.push(item);
    }
    const last = Math.min(chapterModels().length - 1, index + reach);
    for (let near = Math.max(0, index - reach); near <= last; near++) {
      if (!this.items.has(near)) this.addChapter(near);
    }
    for (const [other, item] of this.items) item.setSelected(other === index, seconds);
    tween(this.node)
      .to(seconds, { x: -index * STEP }, { easing: 'sineOut' })
      .start();
  }

  /** Shows one more finished room for a chapter than the player's record contains so far. */
  fakeGrowUp(chapterIndex: number): void {
    const model = chapterModels()[chapterIndex];
    if (!model) return;
    const { finished, rooms } = chapterNameAndProgress(model);
    this.items.get(chapterIndex)?.showFinished(Math.min(finished + 1, rooms), rooms, 0.4);
  }

  /** Shows a chapter as reached, even if it isn't yet according to the player's record. */
  fakeHighlight(chapterIndex: number): void {
    const model = chapterModels()[chapterIndex];
    if (!model) return;
    this.items
      .get(chapterIndex)
      ?.setData(chapterIndex, { ...chapterNameAndProgress(model), highlight: true });
  }

  vm_destroy(): void {
    for (const item of [...this.items.values(), ...this.spare]) item.vm_destroy();
  }

  private addChapter(index: number): void {
    const item = this.spare.pop() ?? this.create();
    this.items.set(index, item);
    item.node.setPosition(index * STEP, 0);
    item.show();
    this.fill(item, index);
  }

  private create(): ChapterItem {
    const item = new ChapterItem(this.npcs, this.onSelect);
    const node = this.prefab.instantiate();
    this.node.addChild(node);
    item.bindNode(node);
    return item;
  }

  private fill(item: ChapterItem, index: number): void {
    const model = chapterModels()[index];
    if (model) item.setData(index, chapterNameAndProgress(model));
  }
}
