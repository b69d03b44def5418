import { distance, fade, Mask, Node, type Point, type Tween, tween } from '../../../engine';
import type { pbMsg } from '../../../protocol/messages';
import { ChildView } from '../../../ui';
import { showOnTile } from '../../../ui/reward/reward-line';
import { isBigReward, rewardsOf } from '../scratch-card';

/** What the coin's edge takes off the foil: its radius, and the way between two bites. */
const BITE = 21;
const STEP = 8;
/** After so many bites most of a grid lies open, or the thumb has done enough. */
const ENOUGH_BITES = 64;
/** The coin's own way over the foil: its swings, and its seconds at speed 1. */
const SWINGS = 5;
const SWEEP = 0.38;
/** Seconds in which the coin goes. It comes at once, with the thumb. */
const FADE = 0.12;

/**
 * One grid. What it holds lies above the foil, and shows only where the coin has been: so the mask
 * is a plain union of discs, and costs nothing before and after.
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

  /** `onBite` gets the coin, for the dust and the sound. */
  constructor(private readonly onBite: (coin: Node) => void) {
    super();
  }

  get isHidden(): boolean {
    return this.state === 'hidden';
  }

  get isRubbedEnough(): boolean {
    return this.bites >= ENOUGH_BITES;
  }

  setData({ configId }: pbMsg.ScratchGrid): void {
    this.showPrize(configId);
    this.setState(configId ? 'open' : 'hidden');
  }

  /** What is left of the foil fades, without the coin. */
  reveal({ configId }: pbMsg.ScratchGrid): void {
    if (this.state === 'open') return;
    this.showPrize(configId);
    this.setState('open', FADE);
  }

  /** The grid has been paid for, and its foil can be rubbed off. */
  onTakeReward(grid: pbMsg.ScratchGrid): void {
    this.setData(grid);
    this.setState('scratching');
    this.parts.opening.clear();
    this.bites = 0;
    // The coin must lie above the neighbours.
    this.node.siblingIndex = (this.node.parent?.children.length ?? 1) - 1;
  }

  /** `point` is on the screen. */
  rub(point: Readonly<Point>): void {
    const { x, y } = this.node.toLocal(point);
    const { width, height } = this.node;
    this.moveCoin(clamp(x, width / 2), clamp(y, height / 2));
  }

  /** The coin takes off what is left. Returns false when the grid went away meanwhile. */
  async scratchRest(speed = 1): Promise<boolean> {
    const { width, height } = this.node;
    this.sweep = tween(this.node)
      .follow(SWEEP / speed, (share) => {
        const swing = Math.cos(share * SWINGS * Math.PI);
        this.moveCoin((share - 0.5) * width * 0.9 - swing * 14, swing * height * -0.38);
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

  private moveCoin(x: number, y: number): void {
    const { last } = this;
    const { coin, opening } = this.parts;
    if (this.bites === 0) Object.assign(last, { x, y });
    const steps = this.bites === 0 ? 1 : Math.floor(distance(last, { x, y }) / STEP);
    if (steps === 0) return;
    for (let step = 1; step <= steps; step++) {
      const share = step / steps;
      // An uneven edge looks torn.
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
    showOnTile(this.parts.reward, rewardsOf(configId)[0]);
  }

  private setState(state: ScratchItemView['state'], seconds = 0): void {
    const { foil, opening, coin } = this.parts;
    this.state = state;
    fade(foil, state !== 'open', seconds);
    fade(opening.node, state !== 'hidden', seconds);
    opening.enabled = state === 'scratching';
    fade(coin, state === 'scratching', seconds);
  }
}

const clamp = (value: number, limit: number): number => Math.max(-limit, Math.min(limit, value));
