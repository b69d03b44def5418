import { BUBBLE_LIFE } from '../../../content/tables/tunables';
import { Label, type Node, type Point, Sprite, type Tween, tween, tweens } from '../../engine';
import type { GameBoardBubble } from '../model/game-board-bubble';
import { showItem } from '../model/item-sprites';

/** Seconds before a bubble's end at which its countdown appears. */
const COUNTDOWN_FROM = 30;
const BOB_HEIGHT = 8;

export class BubbleView {
  /** Whether the bubble covered an item when that was last checked. */
  hidesItem = false;
  private readonly body: Node;
  private readonly ring: Sprite;
  private readonly time: Label;
  /** The flight to the bubble's place. Until it ends, touches go to the items below. */
  private flight: Tween<Node> | null = null;

  /** `node` is an instance of the prefab "game_board_bubble". */
  constructor(
    readonly node: Node,
    readonly bubble: GameBoardBubble,
  ) {
    this.body = node.child('bubble');
    this.ring = this.body.child('ring').component(Sprite);
    this.time = this.body.child('time').component(Label);
    showItem(this.body.child('sprite').component(Sprite), bubble.item.itemId);
    this.refresh();
    this.bounceThenBob();
  }

  /** Resolves when the bubble has reached its place. Undefined if it isn't flying. */
  get arrival(): Promise<unknown> | undefined {
    return this.flight?.done;
  }

  refresh(): void {
    const { secondsLeft } = this.bubble;
    this.ring.fillRange = secondsLeft / BUBBLE_LIFE;
    this.time.node.active = secondsLeft <= COUNTDOWN_FROM;
    this.time.string = `0:${String(Math.ceil(secondsLeft)).padStart(2, '0')}`;
  }

  isTouchableAt({ x, y }: Readonly<Point>): boolean {
    const { node } = this;
    const isNear = Math.hypot(x - node.x, y - node.y) < (node.width / 2) * node.scale;
    return isNear && !this.flight;
  }

  appear(from: Readonly<Point>, finalScale: number): void {
    this.node.setPosition(from.x, from.y).setScale(0);
    this.flyToPosition(finalScale);
  }

  flyToPosition(finalScale: number): void {
    const { x, y } = this.bubble.position;
    this.flight?.stop();
    this.flight = tween(this.node)
      .parallel(
        tween(this.node).to(0.9, { x, y }, { easing: 'sineInOut' }),
        tween(this.node).to(0.5, { scale: finalScale }, { easing: 'backOut' }),
      )
      .call(() => {
        this.flight = null;
      })
      .start();
  }

  /**
   * Plays the bursting of the bubble. The item isn't part of it, because it flies to its cell on
   * its own.
   */
  burst(): void {
    const { node, body } = this;
    for (const part of [node, body]) tweens.stopAllOf(part);
    for (const name of ['sprite', 'time']) body.child(name).active = false;
    tween(node)
      .to(0.12, { scale: node.scale * 1.25, opacity: 0 }, { easing: 'sineOut' })
      .call(() => node.destroy())
      .start();
  }

  bounceThenBob(): void {
    const { body } = this;
    const bob = tween(body)
      .to(0.9, { y: BOB_HEIGHT }, { easing: 'sineInOut' })
      .to(0.9, { y: 0 }, { easing: 'sineInOut' })
      .repeatForever();
    tweens.stopAllOf(body);
    tween(body)
      .to(0.12, { scaleX: 1.09, scaleY: 0.92 }, { easing: 'sineOut' })
      .to(0.35, { scaleX: 1, scaleY: 1 }, { easing: 'backOut' })
      .call(() => bob.start())
      .start();
  }
}
