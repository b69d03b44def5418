import type { Node } from '../engine';

/** One row's part on one layer of a table: a node, and the code that fills it. */
export abstract class TableViewCell {
  /** The row that it shows, or showed last. */
  index = -1;

  private held: Node | null = null;

  get content(): Node {
    if (!this.held) throw new Error('This cell has no content: call addContent when it is made.');
    return this.held;
  }

  addContent(node: Node): void {
    this.held = node;
  }

  /** Called before it is handed out for a row, also when it is new. */
  prepareForReuse(): void {}
}
