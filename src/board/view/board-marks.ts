import { type Atlas, type Node, Sprite, tween, tweens } from '../../engine';
import type { GameBoardGrid } from '../model/game-board-grid';
import { hasCrown } from './prompt-view';

export type HoverMark = 'open' | 'merge';

/**
 * The two marks that move from cell to cell: one for the chosen item and one under the dragged
 * item.
 */
export class BoardMarks {
  chosenGrid: GameBoardGrid | null = null;
  private readonly hovered: Node;
  private readonly selected: Node;

  constructor(
    hoverLayer: Node,
    selectionLayer: Node,
    private readonly atlas: Atlas,
  ) {
    this.hovered = hoverLayer.child('hover_mark');
    this.selected = selectionLayer.child('selected');
  }

  /** Frames the chosen item. The frame is grey if the item is the last of its chain. */
  showSelection(grid: GameBoardGrid | null): void {
    this.chosenGrid = grid;
    const isLast = grid?.item && hasCrown(grid.item);
    this.selected.component(Sprite).color = isLast ? '#CCCCCC' : '#FFFFFF';
    show(this.selected, grid, 1.25);
  }

  showHover(grid: GameBoardGrid | null, mark: HoverMark = 'open'): void {
    this.hovered.component(Sprite).frame = this.atlas.frame(`mark/${mark}`);
    show(this.hovered, grid, 0.8);
  }
}

function show(node: Node, grid: GameBoardGrid | null, from: number): void {
  tweens.stopAllOf(node);
  node.active = grid !== null;
  if (!grid) return;
  const scale = grid.rect.width / node.width;
  node.setPosition(grid.center.x, grid.center.y).setScale(scale * from);
  tween(node).to(0.14, { scale }, { easing: 'backOut' }).start();
}
