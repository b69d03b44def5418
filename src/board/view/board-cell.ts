import { type Atlas, type Color, type Node, Sprite, tween, tweens } from '../../engine';
import type { BaseItem } from '../model/base-item';
import type { GameBoardGrid } from '../model/game-board-grid';
import { ItemState } from '../model/item-define';
import { CustomBoxItem } from '../model/item-kinds';
import { ProduceItem } from '../model/produce-item';
import { ItemView } from './item-view';
import { PromptView } from './prompt-view';

/** Of the prefabs; a board makes its cells as large as its width allows. */
export const CELL_SIZE = 99;

/** What every cell has in one of the board's layers: a node of the prefab "game_board_…". */
export type CellPiece = 'grid' | 'status' | 'item' | 'cover' | 'prompt';

/**
 * All that is seen of one cell. It shows what lies there, unless something is still on its way: then
 * it waits with what it showed before.
 */
export class BoardCell {
  readonly thing: ItemView;
  private readonly prompt: PromptView;
  private readonly ground: Sprite;
  private waiting = false;

  constructor(
    readonly grid: GameBoardGrid,
    private readonly pieces: Readonly<Record<CellPiece, Node>>,
    atlases: { readonly board: Atlas; readonly game_board: Atlas },
  ) {
    this.thing = new ItemView(pieces.item);
    this.prompt = new PromptView(pieces.prompt, atlases.game_board);
    this.ground = pieces.grid.component(Sprite);
    const { center, rect } = grid;
    for (const node of Object.values(pieces)) {
      node.setPosition(center.x, center.y).setScale(rect.width / CELL_SIZE);
    }
    // No two neighbours have the same wreath.
    const { x, y } = grid.vector;
    const vine = pieces.cover.find('vine')?.component(Sprite);
    if (vine) vine.frame = atlases.board.frame(`cell/sealed-${(x + 2 * y) % 3}`);
  }

  set color(color: Color) {
    this.ground.color = color;
  }

  /** It has nothing to do with what is in the hand. */
  set dimmed(value: boolean) {
    this.pieces.item.opacity = value ? 90 : 255;
  }

  /** Answers a tap, also where nothing can be done. */
  bounce(): void {
    const { item } = this.grid;
    if (!item?.isInvisible) {
      this.thing.play('bounce');
      return;
    }
    const box = this.pieces.cover.find('box') as Node;
    tweens.stopAllOf(box);
    tween(box)
      .to(0.06, { scale: 0.93 }, { easing: 'sineOut' })
      .to(0.14, { scale: 1 }, { easing: 'backOut' })
      .start();
  }

  refresh(): void {
    if (!this.waiting) this.show(this.grid.item);
  }

  /** Keeps what it shows, or shows nothing, until `arrive`. */
  wait(empty = false): void {
    this.waiting = true;
    if (empty) this.show(null);
  }

  arrive(): void {
    this.waiting = false;
    this.refresh();
  }

  private show(item: BaseItem | null): void {
    const { status, cover } = this.pieces;
    const free = item?.isFrozen ? null : item;
    turn(status, 'task_status', free?.taskNeed ?? false);
    turn(status, 'glow', free !== null && isReadyToGive(free));
    turn(cover, 'box', item?.state === ItemState.Invisible);
    turn(cover, 'vine', item?.state === ItemState.Sealed);
    this.thing.show(item);
    this.prompt.show(item);
  }
}

const isReadyToGive = (item: BaseItem): boolean =>
  item instanceof ProduceItem ? item.canProduce : item instanceof CustomBoxItem && item.hasShow;

function turn(piece: Node, name: string, isShown: boolean): void {
  const node = piece.find(name);
  if (node) node.active = isShown;
}
