import { AudioPath } from '../../../core/audio-path';
import { type Node, type Point, type Tween, tween, tweens } from '../../../engine';
import { playSoundIfOnlyWindow } from '../../../ui';
import type { CandyRacer } from '../match-room-data';
import { showRacer } from './racer-look';

/**
 * Seconds that a piece walks from one room to the next, and the maximum for a way through several
 * rooms.
 */
const WALK = { step: 0.8, most: 2.4 };
const HOPS_A_ROOM = 4;
const HOP_HEIGHT = 22;

/**
 * A racer's piece on the road. From one stop to the next, it swings sideways along half a cosine
 * wave.
 */
export class CandyPlayer {
  userId = '';
  /** The room where the piece is, or to which it walks. */
  room = 0;
  /**
   * How far along the road the piece is, counted in rooms. Has a fraction while the piece walks.
   */
  private position = 0;
  private walk: Tween | null = null;
  private readonly figure: Node;

  constructor(
    readonly node: Node,
    private readonly stops: readonly Point[],
  ) {
    this.figure = node.child('figure');
  }

  assignRacer(racer: CandyRacer, room: number): void {
    this.walk?.stop();
    this.userId = racer.userId;
    this.room = room;
    showRacer(this.figure, racer);
    this.placeAt(room);
    tween(this.node.setScale(0)).to(0.26, { scale: 1 }, { easing: 'backOut' }).start();
  }

  /**
   * Starts after `delay` seconds, and from the piece's current position, so that a new walk can
   * replace one that hasn't ended.
   */
  walkTo(room: number, delay: number): Promise<unknown> {
    const from = this.position;
    const seconds = Math.min(WALK.step * Math.abs(room - from), WALK.most);
    this.room = room;
    this.walk?.stop();
    this.walk = tween(this.node)
      .delay(delay)
      .call(() => playSoundIfOnlyWindow(AudioPath.CARD_MOVE))
      .animate(seconds, (share) => this.placeAt(from + (room - from) * share))
      .start();
    return this.walk.done;
  }

  /** Moves the figure a little, so that other racers fit into the same stop. */
  moveWithinStop({ x, y }: Point): void {
    tweens.stopAllOf(this.figure);
    tween(this.figure).to(0.3, { x, y }, { easing: 'sineInOut' }).start();
  }

  private placeAt(position: number): void {
    const from = this.stops[Math.floor(position)];
    const to = this.stops[Math.ceil(position)];
    if (!from || !to) return;
    const share = position % 1;
    const hop = Math.sin(Math.PI * HOPS_A_ROOM * share);
    this.position = position;
    this.node.x = from.x + ((to.x - from.x) * (1 - Math.cos(Math.PI * share))) / 2;
    this.node.y = from.y + (to.y - from.y) * share + HOP_HEIGHT * Math.abs(hop);
    this.node.angle = 6 * hop;
  }
}
