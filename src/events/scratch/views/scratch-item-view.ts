import { distance, fade, Mask, Node, type Point, type Tween, tween } from '../../../engine';
import type { pbMsg } from '../../../protocol/messages';
import { ChildView } from '../../../ui';
import { fillRewardTile } from '../../../ui/reward/reward-line';
import { isBigReward, rewardsOf } from '../scratch-card';

/**
 * The coin scratches off the foil in discs. BITE is the radius of a disc, and STEP is the distance
 * from one disc to the next.
 */
const BITE = 21;
const STEP = 8;
/**
 * Number of scratched discs after which the player needn't scratch any further, because most of the
 * cell is uncovered.
 */
const ENOUGH_BITES = 64;
/** When the coin scratches by itself, it makes SWINGS swings in SWEEP seconds (at speed 1). */
const SWINGS = 5;
const SWEEP = 0.38;
/** Seconds in which the coin disappears. It appears at once when the player touches the cell. */
const FADE = 0.12;

/**
 * One cell of the card. Its prize is drawn above the foil, and a mask shows the prize only where
 * the coin has been. This way, the mask is a simple union of discs, and is needed only during the
 * scratching.
 */
export class ScratchItemView extends ChildView {
  private readonly parts = this.needs({
    foil: Node,
    opening: Mask,
    light: Node,
    reward: Node,
    coin: Node,
  });
  private state: 'hidden' | 'scratching' | 'open' = 'hidden';
  private readonly last: Point = { x: 0, y: 0 };
  private bites = 0;
  private sweep: Tween | null = null;

  /**
   * `onBite` is called each time the coin removes foil. It gets the coin's node, shows the flakes
   * and plays the sound.
   */
  constructor(private readonly onBite: (coin: Node) => void) {
    super();
  }

  get isUnscratched(): boolean {
    return this.state === 'hidden';
  }

  get isRubbedEnough(): boolean {
    return this.bites >= ENOUGH_BITES;
  }

  setData({ configId }: pbMsg.ScratchGrid): void {
    this.showPrize(configId);
    this.setState(configId ? 'open' : 'hidden');
  }

  /** Opens the cell without the coin: the rest of the foil fades. */
  reveal({ configId }: pbMsg.ScratchGrid): void {
    if (this.state === 'open') return;
    this.showPrize(configId);
    this.setState('open', FADE);
  }

  /** Called when the cell was paid for. From now on, its foil can be scratched off. */
  onTakeReward(paidGrid: pbMsg.ScratchGrid): void {
    this.setData(paidGrid);
    this.setState('scratching');
    this.parts.opening.clear();
    this.bites = 0;
    // Draw this cell last, because the coin must lie above the neighbouring cells.
    this.node.siblingIndex = (this.node.parent?.children.length ?? 1) - 1;
  }

  /** Moves the coin to a point of the screen, but not beyond the edge of the cell. */
  rub(point: Readonly<Point>): void {
    const { x, y } = this.node.toLocal(point);
    const { width, height } = this.node;
    this.scratchTo(clamp(x, width / 2), clamp(y, height / 2));
  }

  /**
   * Makes the coin scratch off the rest of the cell. Returns false if this was interrupted, because
   * the cell now shows something else or was removed.
   */
  async scratchRest(speed = 1): Promise<boolean> {
    const { width, height } = this.node;
    this.sweep = tween(this.node)
      .animate(SWEEP / speed, (share) => {
        const swing = Math.cos(share * SWINGS * Math.PI);
        this.scratchTo((share - 0.5) * width * 0.9 - swing * 14, swing * height * -0.38);
      })
      .start();
    if (!(await this.sweep.done)) return false;
    this.setState('open', FADE);
    tween(this.parts.reward)
      .to(0.1, { scale: 1.3 }, { easing: 'sineOut' })
      .to(0.22, { scale: 1 }, { easing: 'backOut' })
      .start();
    return true;
  }

  private scratchTo(x: number, y: number): void {
    const { last } = this;
    const { coin, opening } = this.parts;
    if (this.bites === 0) Object.assign(last, { x, y });
    const steps = this.bites === 0 ? 1 : Math.floor(distance(last, { x, y }) / STEP);
    if (steps === 0) return;
    for (let step = 1; step <= steps; step++) {
      const share = step / steps;
      // The radius varies, so that the edge looks torn.
      const radius = BITE + (this.bites++ % 3) * 1.5;
      opening.circle(last.x + (x - last.x) * share, last.y + (y - last.y) * share, radius);
    }
    opening.fill();
    coin.setPosition(x, y).angle = clamp(last.x - x, 20);
    Object.assign(last, { x, y });
    this.onBite(coin);
  }

  private showPrize(configId: string): void {
    this.sweep?.stop();
    this.parts.light.active = isBigReward(configId);
    fillRewardTile(this.parts.reward, rewardsOf(configId)[0]);
  }

  private setState(state: ScratchItemView['state'], fadeSeconds = 0): void {
    const { foil, opening, coin } = this.parts;
    this.state = state;
    fade(foil, state !== 'open', fadeSeconds);
    fade(opening.node, state !== 'hidden', fadeSeconds);
    opening.enabled = state === 'scratching';
    fade(coin, state === 'scratching', fadeSeconds);
  }
}

const clamp = (value: number, limit: number): number => Math.max(-limit, Math.min(limit, value));
