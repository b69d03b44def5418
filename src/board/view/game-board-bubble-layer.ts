import { GameUtils } from '../../core/game-utils';
import { distance, type Node, type Point, type Prefab } from '../../engine';
import type { BoardData } from '../model/board-data';
import type { GameBoardBubble } from '../model/game-board-bubble';
import type { GameBoardGrid } from '../model/game-board-grid';
import { MachineItem } from '../model/item-kinds';
import { BubbleView } from './bubble-view';

/** Shows the bubbles that float over the cells. The player can push them around. */
export class GameBoardBubbleLayer {
  private readonly views = new Map<GameBoardBubble, BubbleView>();
  private dragged: BubbleView | null = null;
  /** Distance from the finger to the centre of the dragged bubble. */
  private grip: Readonly<Point> = { x: 0, y: 0 };

  constructor(
    private readonly board: BoardData,
    private readonly node: Node,
    private readonly prefab: Prefab,
    private readonly scale: number,
  ) {}

  /** Shows the board's bubbles, and removes the views of bubbles that no longer exist. */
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

  /** Lets a bubble float to a place where it covers nothing that the player needs. */
  floatToHarmlessPlace(bubble: GameBoardBubble): void {
    const from = bubble.position;
    bubble.position = this.findHarmlessPlace(bubble);
    const view = this.views.get(bubble);
    // A refresh may have shown the bubble already. Then it continues from where it is.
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

  /** Resolves when the bubble has reached its place. Undefined if it isn't flying. */
  waitForArrival(bubble: GameBoardBubble): Promise<unknown> | undefined {
    return this.views.get(bubble)?.arrival;
  }

  hitTest(point: Readonly<Point>): BubbleView | null {
    return [...this.views.values()].findLast((view) => view.isTouchableAt(point)) ?? null;
  }

  // ---- dragging ----

  onDragBubble(point: Readonly<Point>): boolean {
    this.dragged = this.hitTest(point);
    if (!this.dragged) return false;
    const { x, y } = this.dragged.node;
    this.grip = { x: x - point.x, y: y - point.y };
    return true;
  }

  /** Moves the dragged bubble with the finger. Returns false if no bubble is being dragged. */
  onDragBubbleMove({ x, y }: Readonly<Point>): boolean {
    const { node, grip, dragged } = this;
    if (!dragged) return false;
    const position = {
      x: GameUtils.clamp(x + grip.x, EDGE_DISTANCE, node.width - EDGE_DISTANCE),
      y: GameUtils.clamp(y + grip.y, EDGE_DISTANCE, node.height - EDGE_DISTANCE),
    };
    dragged.bubble.position = position;
    dragged.node.setPosition(position.x, position.y);
    return true;
  }

  /** Leaves the dragged bubble where it is. */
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

  /**
   * Moves the bubble away if an item has appeared or was uncovered below it. A bubble that the
   * player has pushed over an item stays there.
   */
  private moveOffNewItem(view: BubbleView): void {
    const { bubble, hidesItem } = view;
    if (view === this.dragged) return;
    view.hidesItem = this.hidesItem(bubble);
    if (view.hidesItem && !hidesItem) this.floatToHarmlessPlace(bubble);
  }

  private hidesItem({ position }: GameBoardBubble): boolean {
    const grid = this.board.gameBoard.touchTest(position);
    if (!grid?.item || grid.item.isInvisible) return false;
    return distance(grid.center, position) <= grid.rect.width / 2;
  }

  /**
   * Returns a place where the bubble hides nothing that the player needs. That is the nearest cell
   * whose item is still covered by ivy, sand or ice, or else the empty cell that is likely to be
   * filled last. On a full board, it is the nearest corner between four cells that isn't too close
   * to the bubble's origin. The place always keeps a distance from other bubbles.
   */
  private findHarmlessPlace(bubble: GameBoardBubble): Point {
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
      // A bubble between the cells of a machine would hide the machine.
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

/**
 * Diameter of a bubble. Its centre stays at least `EDGE_DISTANCE` away from the edge of the board.
 */
const BUBBLE_SIZE = 120;
const EDGE_DISTANCE = BUBBLE_SIZE / 2;
