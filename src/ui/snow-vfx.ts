/*
 * A repeating tween on the node releases batches of flakes, and each flake falls with a tween of
 * its own. At the bottom it is hidden and put into a list, from which later batches draw before
 * they create new nodes.
 */
import { GameUtils } from '../core/game-utils';
import {
  Component,
  type Frame,
  Node,
  random,
  registered,
  Sprite,
  type Tween,
  tween,
} from '../engine';

const DEPTH = 1600;

/** Lets snowflakes fall from its node, a few at a time. */
@registered('snowVfx')
export class SnowVfx extends Component {
  spriteFrames: readonly Frame[] = [];
  isRandomScale = true;

  /** Flakes that have reached the bottom and can be used again. */
  private readonly fallen: Node[] = [];
  private snowfall: Tween<Node> | null = null;

  /**
   * The pause is drawn once per enabling, so all rounds then wait the same 1 to 2 seconds.
   */
  override onEnable(): void {
    this.snowfall = tween(this.node)
      .call(() => this.dropSomeFlakes())
      .delay(1 + random.next())
      .repeatForever()
      .start();
  }

  override onDisable(): void {
    this.snowfall?.stop();
  }

  private dropSomeFlakes(): void {
    let count = 0;
    // The limit is drawn anew at each check, so a batch has 3 to 6 flakes, and six are rare.
    do this.dropFlake();
    while (++count < randomBetween(3, 6));
  }

  private dropFlake(): void {
    const flake = this.fallen.pop() ?? this.addFlake();
    const seconds = 1.5 * randomBetween(2, 6);
    const side = random.next() < 0.5 ? -1 : 1;
    flake.setPosition(20 * randomBetween(-25, 25), 50);
    flake.scale = this.isRandomScale ? 0.45 + 0.45 * random.next() : 1;
    flake.active = true;
    tween(flake)
      .by(seconds, { y: -DEPTH, angle: (side * DEPTH) / seconds })
      .call(() => {
        flake.active = false;
        this.fallen.push(flake);
      })
      .markDecorative()
      .start();
  }

  private addFlake(): Node {
    const flake = new Node('childSnow');
    // Picked only at creation: a reused flake keeps its frame, and a changed list affects new
    // flakes only.
    const frame = this.spriteFrames[randomBetween(0, this.spriteFrames.length - 1)];
    flake.addComponent(Sprite).frame = frame ?? null;
    this.node.addChild(flake);
    return flake;
  }
}

/** Returns a random whole number from `a` to `b`, both included. */
const randomBetween = (a: number, b: number): number => GameUtils.randomInt(a, b + 1);
