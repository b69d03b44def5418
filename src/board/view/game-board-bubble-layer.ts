import { GameUtils } from '../../core/game-utils';
import { distance, type Node, type Point, type Prefab } from '../../engine';
import type { BoardData } from '../model/board-data';
import type { GameBoardBubble } from '../model/game-board-bubble';
import type { GameBoardGrid } from '../model/game-board-grid';
import { MachineItem } from '../model/item-kinds';
import { BubbleView } from './bubble-view';

/** Bubbles float over the cells and can be pushed about. */
export class GameBoardBubbleLayer {
  private readonly views = new Map<GameBoardBubble, BubbleView>();
  private dragged: BubbleView | null = null;
  /** From the finger to its middle. */
  private grip: Readonly<Point> = { x: 0, y: 0 };

  constructor(
    private readonly board: BoardData,
    private readonly node: Node,
    private readonly prefab: Prefab,
    private readonly scale: number,
  ) {}

  /** One view for each bubble that the board has. */
  refresh(): void {
    for (const bubble of this.board.gameBubbles) {
      const view = this.views.get(bubble);
      if (view) {
        view.refresh();
        this.moveOffNewItem(view);
      } else this.add(bubble).appear(bubble.position, this.scale);
    }
    for (const bubble of this.views.keys()) {
      if (!this.board.gameBubbles.includes(bubble)) this.remove(bubble);
    }
  }

  /** It floats off to where it covers nothing that the player needs. */
  floatToQuietPlace(bubble: GameBoardBubble): void {
    const from = bubble.position;
    bubble.position = this.findQuietPlace(bubble);
    const view = this.views.get(bubble);
    // The board may have shown it already: it goes on from there.
    if (view) {
      view.hidesItem = this.hidesItem(bubble);
      view.flyToPosition(this.scale);
    } else this.add(bubble).appear(from, this.scale);
  }

  remove(bubble: GameBoardBubble): void {
    const view = this.views.get(bubble);
    this.views.delete(bubble);
    view?.burst();
    if (view === this.dragged) this.dragged = null;
  }

  /** Settles when the bubble has floated to its place; undefined when it is there. */
  waitForArrival(bubble: GameBoardBubble): Promise<unknown> | undefined {
    return this.views.get(bubble)?.arrival;
  }

  hitTest(point: Readonly<Point>): BubbleView | null {
    return [...this.views.values()].findLast((view) => view.isTouchedAt(point)) ?? null;
  }

  // ---- pushed by a finger ----

  /** Returns whether there is a bubble to drag. */
  onDragBubble(point: Readonly<Point>): boolean {
    this.dragged = this.hitTest(point);
    if (!this.dragged) return false;
    const { x, y } = this.dragged.node;
    this.grip = { x: x - point.x, y: y - point.y };
    return true;
  }

  onDragBubbleMove({ x, y }: Readonly<Point>): boolean {
    const { node, grip } = this;
    this.dragged?.moveTo({
      x: GameUtils.clamp(x + grip.x, EDGE_DISTANCE, node.width - EDGE_DISTANCE),
      y: GameUtils.clamp(y + grip.y, EDGE_DISTANCE, node.height - EDGE_DISTANCE),
    });
    return this.dragged !== null;
  }

  onDragBubbleEnd(): void {
    const { dragged } = this;
    if (dragged) dragged.hidesItem = this.hidesItem(dragged.bubble);
    this.dragged = null;
  }

  private add(bubble: GameBoardBubble): BubbleView {
    const view = new BubbleView(this.prefab.instantiate(), bubble);
    view.hidesItem = this.hidesItem(bubble);
    view.node.setPosition(bubble.position.x, bubble.position.y).setScale(this.scale);
    this.node.addChild(view.node);
    this.views.set(bubble, view);
    return view;
  }

  /** An item came, or came to light, below it. Where the player has pushed it over one, it stays. */
  private moveOffNewItem(view: BubbleView): void {
    const { bubble, hidesItem } = view;
    if (view === this.dragged) return;
    view.hidesItem = this.hidesItem(bubble);
    if (view.hidesItem && !hidesItem) this.floatToQuietPlace(bubble);
  }

  private hidesItem({ position }: GameBoardBubble): boolean {
    const grid = this.board.gameBoard.touchTest(position);
    if (!grid?.item || grid.item.isInvisible) return false;
    return distance(grid.center, position) <= grid.rect.width / 2;
  }

  /**
   * Over the nearest covered cell, else over the empty one that is likely to be filled last. On a full
   * board between four cells, beside the one where it comes from. Always beside the other bubbles.
   */
  private findQuietPlace(bubble: GameBoardBubble): Point {
    const { gameBoard } = this.board;
    const { boardGrids } = gameBoard;
    const from = bubble.position;
    const byDistance = (places: Point[]) =>
      places.sort((a, b) => distance(a, from) - distance(b, from));
    const centers = (grids: readonly GameBoardGrid[]) =>
      byDistance(grids.map(({ center }) => center));
    const covered = centers(boardGrids.filter(({ item }) => item?.isInvisible));
    const empty = centers(boardGrids.filter(({ isEmpty }) => isEmpty)).reverse();
    const between = boardGrids.flatMap(({ center, item, vector }) => {
      const across = gameBoard.gridAt({ x: vector.x + 1, y: vector.y + 1 });
      // A machine takes several cells.
      if (!across || [item, across.item].some((one) => one instanceof MachineItem)) return [];
      return [{ x: (center.x + across.center.x) / 2, y: (center.y + across.center.y) / 2 }];
    });
    const beside = byDistance(between.filter((place) => distance(place, from) > BUBBLE_SIZE));
    const places = [...covered, ...empty, ...beside];
    return places.find((place) => this.isApartFromOthers(place, bubble)) ?? from;
  }

  private isApartFromOthers(place: Point, bubble: GameBoardBubble): boolean {
    const others = this.board.gameBubbles.filter((one) => one !== bubble);
    return others.every(({ position }) => distance(position, place) >= BUBBLE_SIZE);
  }
}

/** Of a bubble, and how near its middle comes to the board's edge. */
const BUBBLE_SIZE = 120;
const EDGE_DISTANCE = BUBBLE_SIZE / 2;
