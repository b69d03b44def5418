import { GameUtils } from '../../core/game-utils';
import { distance, type Node, type Point, type Prefab, random } from '../../engine';
import type { BoardData } from '../model/board-data';
import type { GameBoardBubble } from '../model/game-board-bubble';
import type { GameBoardGrid } from '../model/game-board-grid';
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
      if (view) view.refresh();
      else this.add(bubble).appear(bubble.position, this.scale);
      this.stepAside(bubble);
    }
    for (const bubble of this.views.keys()) {
      if (!this.board.gameBubbles.includes(bubble)) this.remove(bubble);
    }
  }

  /** It floats off to where it covers nothing that the player needs. */
  float(bubble: GameBoardBubble): void {
    const from = bubble.position;
    bubble.position = this.quietPlace(bubble);
    const view = this.views.get(bubble);
    // The board may have shown it already: it goes on from there.
    if (view) view.fly(this.scale);
    else this.add(bubble).appear(from, this.scale);
  }

  remove(bubble: GameBoardBubble): void {
    const view = this.views.get(bubble);
    this.views.delete(bubble);
    view?.burst();
    if (view === this.dragged) this.dragged = null;
  }

  /** Settles when the bubble has floated to its place; undefined when it is there. */
  arrivalOf(bubble: GameBoardBubble): Promise<unknown> | undefined {
    return this.views.get(bubble)?.arrival;
  }

  hitTest(point: Readonly<Point>): BubbleView | null {
    return [...this.views.values()].findLast((view) => view.holds(point)) ?? null;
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
      x: GameUtils.clamp(x + grip.x, EDGE, node.width - EDGE),
      y: GameUtils.clamp(y + grip.y, EDGE, node.height - EDGE),
    });
    return this.dragged !== null;
  }

  onDragBubbleEnd(): void {
    const { dragged } = this;
    if (dragged) {
      dragged.isParked = !this.board.gameBoard.touchTest(dragged.bubble.position)?.isEmpty;
    }
    this.dragged = null;
  }

  private add(bubble: GameBoardBubble): BubbleView {
    const view = new BubbleView(this.prefab.instantiate(), bubble);
    view.node.setPosition(bubble.position.x, bubble.position.y).setScale(this.scale);
    this.node.addChild(view.node);
    this.views.set(bubble, view);
    return view;
  }

  /** The last free cell was filled below it: it shows that item, and hides none between four others. */
  private stepAside(bubble: GameBoardBubble): void {
    const { gameBoard } = this.board;
    const view = this.views.get(bubble);
    const grid = gameBoard.isFull ? gameBoard.touchTest(bubble.position) : undefined;
    if (!view || view.isParked || view === this.dragged) return;
    if (!grid || grid.item?.isInvisible) return;
    const { center, rect, vector } = grid;
    if (distance(center, bubble.position) > rect.width / 2) return;
    const isAcross = (from: number, to: number) => Math.abs(from - to) === 2;
    const corners = gameBoard.boardGrids
      .filter((one) => isAcross(one.vector.x, vector.x) && isAcross(one.vector.y, vector.y))
      .map(({ center: { x, y } }) => ({ x: (3 * x + center.x) / 4, y: (3 * y + center.y) / 4 }));
    const place = corners.find((corner) => this.isFree(corner, bubble));
    if (!place) return;
    bubble.position = place;
    view.fly(this.scale);
  }

  /**
   * Over the nearest covered cell, else over the empty one that is likely to be filled last. On a full
   * board at the nearer side. Always beside the other bubbles.
   */
  private quietPlace(bubble: GameBoardBubble): Point {
    const { width, height } = this.node;
    const { boardGrids } = this.board.gameBoard;
    const from = bubble.position;
    const byDistance = (grids: readonly GameBoardGrid[]) =>
      grids.map(({ center }) => center).sort((a, b) => distance(a, from) - distance(b, from));
    const covered = byDistance(boardGrids.filter(({ item }) => item?.isInvisible));
    const empty = byDistance(boardGrids.filter(({ isEmpty }) => isEmpty)).reverse();
    const side = {
      x: from.x < width / 2 ? EDGE : width - EDGE,
      y: Math.min(from.y + random.between(20, 80), height - EDGE),
    };
    const below = [1, 2, 3].map((step) => ({ x: side.x, y: Math.max(side.y - step * SIZE, EDGE) }));
    const places = [...covered, ...empty, side, ...below];
    return places.find((place) => this.isFree(place, bubble)) ?? places[0] ?? side;
  }

  private isFree(place: Point, bubble: GameBoardBubble): boolean {
    const others = this.board.gameBubbles.filter((one) => one !== bubble);
    return others.every(({ position }) => distance(position, place) >= SIZE);
  }
}

/** Of a bubble, and how near its middle comes to the board's edge. */
const SIZE = 120;
const EDGE = SIZE / 2;
