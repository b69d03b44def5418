import {
  type Atlas,
  type Color,
  fade,
  type Node,
  Sprite,
  type Tween,
  tween,
  tweens,
} from '../../engine';
import type { BaseItem } from '../model/base-item';
import type { GameBoardGrid } from '../model/game-board-grid';
import { ItemState } from '../model/item-define';
import { CustomBoxItem, MachineItem } from '../model/item-kinds';
import { BoxProduceItem, ProduceItem } from '../model/produce-item';
import type { CoverLook } from './board-looks';
import { CellIcons } from './cell-icons';
import { ItemView } from './item-view';
import { boardViewHooks } from './ports';
import { PromptView, setMarkShown } from './prompt-view';

/** Width of a cell in the prefabs. Boards scale their cells to fit their own width. */
export const CELL_SIZE = 99;

/**
 * The parts of a cell, one for each of the board's layers. Most are instances of the prefabs
 * "game_board_…"; `activity_icon` is an empty node that holds icons.
 */
export type CellPiece = 'grid' | 'status' | 'item' | 'cover' | 'prompt' | 'activity_icon';

/**
 * Draws one cell of a board, with the item that lies in it. While an item is still flying to the
 * cell, the cell shows its previous content.
 */
export class BoardCell {
  readonly itemView: ItemView;
  private readonly pieces = new Map<CellPiece, Node>();
  private readonly icons = new CellIcons(() => this.getOrCreatePiece('activity_icon'));
  private prompt: PromptView | null = null;
  private isPaused = false;
  private isLit = false;
  private isDimmed = false;
  private dimming: Tween | null = null;
  private ground: Color = '#FFFFFF';

  constructor(
    readonly grid: GameBoardGrid,
    /** Creates a part of the cell and adds it to its layer. */
    private readonly createPiece: (piece: CellPiece) => Node,
    private readonly atlases: { readonly board: Atlas; readonly game_board: Atlas },
    private readonly cover: CoverLook,
  ) {
    this.itemView = new ItemView(this.getOrCreatePiece('item'));
  }

  get color(): Color {
    return this.ground;
  }
  set color(color: Color) {
    this.ground = color;
    this.showGround(this.itemView.shownItem);
  }

  /** Whether to show the item pale, because it can't be used with the item being dragged. */
  set dimmed(value: boolean) {
    if (value === this.isDimmed) return;
    this.isDimmed = value;
    this.dimming?.stop();
    this.dimming = tween(this.getOrCreatePiece('item'))
      .to(0.12, { opacity: value ? 90 : 255 })
      .start();
  }

  refresh(): void {
    const { item } = this.grid;
    // A machine takes several cells, and another view draws it over all of them.
    if (!this.isPaused) this.show(item instanceof MachineItem ? null : item);
  }

  /**
   * Keeps the cell as it looks now until `resumeUpdates` is called. If `shouldHideItem` is true,
   * the cell's item is hidden meanwhile.
   */
  pauseUpdates(shouldHideItem = false): void {
    this.isPaused = true;
    if (shouldHideItem) this.show(null);
  }

  /**
   * Draws the visible item again, even while updates are paused, because numbers on it have changed.
   */
  redrawShownItem(): void {
    this.show(this.itemView.shownItem);
  }

  resumeUpdates(): void {
    const wasCovered = this.pieces.get('cover')?.active ?? false;
    this.isPaused = false;
    // A dimming animation that still runs belongs to the previous item. The new item gets its
    // opacity at once.
    this.dimming?.stop();
    this.getOrCreatePiece('item').opacity = this.isDimmed ? 90 : 255;
    this.refresh();
    const cover = this.pieces.get('cover');
    if (!cover?.active || wasCovered) return;
    // The item flew here without a cover, so the cover fades in only now.
    cover.opacity = 0;
    tween(cover).to(0.15, { opacity: 255 }).start();
  }

  /** Lets the cell bounce when it is touched, even if its item can't be used or moved. */
  bounce(): void {
    this.itemView.play('bounce');
    this.bounceCover();
  }

  playRefusal(): void {
    this.itemView.play('refuse');
    this.bounceCover();
  }

  private bounceCover(): void {
    if (!this.grid.item?.isFrozen) return;
    const cover = this.getOrCreatePiece('cover');
    const scale = this.getOrCreatePiece('grid').scale;
    tweens.stopAllOf(cover);
    cover.opacity = 255;
    tween(cover)
      .to(0.06, { scale: scale * 0.94 }, { easing: 'sineOut' })
      .to(0.14, { scale }, { easing: 'backOut' })
      .start();
  }

  private show(item: BaseItem | null): void {
    const isSameItem = item !== null && item === this.itemView.shownItem;
    this.itemView.show(item);
    this.showGround(item);
    this.showCover(item);
    const free = item?.isFrozen ? null : item;
    this.icons.show(free);
    const isReady = free !== null && isReadyToGive(free) && !boardViewHooks.hasOwnLight.some(free);
    const isBox = free instanceof BoxProduceItem || free instanceof CustomBoxItem;
    const costsEnergy = free !== null && free.itemConfig.energyUse > 0;
    const isWanted = free?.taskNeed ?? false;
    const isLit = isReady || isWanted;
    this.setHighlighted(isLit);
    if (isLit) {
      const status = this.getOrCreatePiece('status');
      for (const [name, isShown] of [
        ['task_status', isWanted],
        ['ready', isReady && isBox],
        ['ready_for_free', isReady && !isBox && !costsEnergy],
        ['glow', isReady && !isBox && costsEnergy],
      ] as const) {
        const mark = status.find(name);
        if (mark) mark.active = isShown;
      }
    }
    this.showMarks(free, isSameItem);
  }

  private showMarks(item: BaseItem | null, softly: boolean): void {
    const hasMarks = item !== null && PromptView.hasMarks(item);
    if (!hasMarks && !this.prompt) return;
    const isNew = !this.prompt;
    const node = this.getOrCreatePiece('prompt');
    if (isNew) node.active = false;
    this.prompt ??= new PromptView(node, this.atlases.game_board);
    setMarkShown(node, hasMarks, softly);
    if (hasMarks) this.prompt.showMarks(item, softly);
  }

  private showGround(item: BaseItem | null): void {
    const isSealed = item?.state === ItemState.Sealed;
    this.getOrCreatePiece('grid').component(Sprite).color = isSealed
      ? this.cover.ground
      : this.ground;
  }

  private showCover(item: BaseItem | null): void {
    const isCovered = item?.isFrozen ?? false;
    this.setPieceShown('cover', isCovered);
    if (!isCovered) return;
    const { invisible, sealed } = this.cover;
    const { x, y } = this.grid.vector;
    const name = item?.isInvisible ? invisible : sealed[(x + 2 * y) % sealed.length];
    this.getOrCreatePiece('cover').component(Sprite).frame = this.atlases.board.frame(name ?? '');
  }

  /**
   * Returns a part of the cell. Parts are created when they are first needed, because most cells
   * never need all of them.
   */
  private getOrCreatePiece(name: CellPiece): Node {
    let node = this.pieces.get(name);
    if (!node) {
      const { center, rect } = this.grid;
      node = this.createPiece(name);
      node.setPosition(center.x, center.y).setScale(rect.width / CELL_SIZE);
      this.pieces.set(name, node);
    }
    return node;
  }

  /**
   * Fades the marks on the ground in or out. It doesn't switch them at once, because one order can
   * change many cells.
   */
  private setHighlighted(isLit: boolean): void {
    if (isLit === this.isLit) return;
    this.isLit = isLit;
    const isNew = !this.pieces.has('status');
    const status = this.getOrCreatePiece('status');
    if (isNew) status.active = false;
    fade(status, isLit);
  }

  private setPieceShown(name: CellPiece, isShown: boolean): void {
    if (isShown || this.pieces.has(name)) this.getOrCreatePiece(name).active = isShown;
  }
}

const isReadyToGive = (item: BaseItem): boolean =>
  item instanceof ProduceItem ? item.canProduce : item instanceof CustomBoxItem && item.hasShow;
