import { Mask, Node, Prefab, Sprite, type Tween, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';
import type { Hole } from './holes';

/** Radius of a hole's corners. The picture of the rim has the same radius. */
const CORNER = 26;
/** How much wider than its target a hole is at first. Then it closes in on the target. */
const IRIS = 260;
const GLIDE = 0.28;
/**
 * Colour of the rims around the holes if the screen isn't dimmed. The usual warm light would hardly
 * be visible on the cream-coloured board.
 */
const BY_DAYLIGHT = '#FF7A9C';

/** Dims the screen, except for holes with a rim of warm light. */
export class Spotlight extends ChildView {
  private readonly parts = this.needs({
    stencil: Mask,
    overlay: Node,
    rims: Node,
    rim: Prefab,
    round_rim: Prefab,
  });
  /** The current places of the holes, also during their motion. */
  private holes: Hole[] = [];
  private glide: Tween | null = null;

  protected override onInit(): void {
    tween(this.parts.rims)
      .to(0.7, { opacity: 150 }, { easing: 'sineInOut' })
      .to(0.7, { opacity: 255 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  /**
   * Moves the holes to these places. `dimAlpha` says how dark the rest of the screen is, from 0 to
   * 255.
   */
  moveHolesTo(goals: readonly Hole[], dimAlpha: number): void {
    const { stencil, rims, rim, round_rim } = this.parts;
    const isSeen = this.node.opacity > 0;
    const closing = isSeen ? this.holes.slice(goals.length).map(shrunk) : [];
    const ends = [...goals, ...closing];
    const starts = ends.map(
      (end, index) => (isSeen && (this.holes[index] ?? this.holes[0])) || widened(end, dimAlpha),
    );
    this.dimScreen(dimAlpha, isSeen);
    rims.destroyAllChildren();
    for (const { isRound } of ends) {
      const node = (isRound ? round_rim : rim).instantiate();
      if (dimAlpha === 0) node.component(Sprite).color = BY_DAYLIGHT;
      rims.addChild(node);
    }
    this.holes = ends.map((end) => ({ ...end }));
    this.drawHoles(starts, ends, 0);
    this.glide?.stop();
    this.glide = tween(stencil.node)
      .animate(GLIDE, (share) => this.drawHoles(starts, ends, share), { easing: 'cubicOut' })
      .call(() => {
        this.holes.length = goals.length;
        for (const rim of rims.children.slice(goals.length)) rim.destroy();
      })
      .start();
    this.fadeTo(255);
  }

  disappear(): void {
    this.fadeTo(0);
  }

  /** Enlarges the rims for a moment, to show the player where the targets are. */
  pulseRims(): void {
    for (const rim of this.parts.rims.children) {
      tweens.stopAllOf(rim);
      tween(rim)
        .to(0.1, { scale: 1 + 44 / Math.max(rim.width, rim.height) }, { easing: 'sineOut' })
        .to(0.3, { scale: 1 }, { easing: 'backOut' })
        .start();
    }
  }

  /**
   * Sets how dark the screen is around the holes. If the holes are already visible, as when a
   * lesson follows a hint, the change is gradual.
   */
  private dimScreen(alpha: number, wasVisible: boolean): void {
    const { overlay, stencil } = this.parts;
    tweens.stopAllOf(overlay);
    if (!wasVisible) overlay.opacity = alpha;
    else if (!stencil.node.active) overlay.opacity = 0;
    const end = () => {
      stencil.node.active = alpha > 0;
    };
    if (alpha > 0) end();
    if (overlay.opacity === alpha) end();
    else tween(overlay).to(0.25, { opacity: alpha }).call(end).start();
  }

  private fadeTo(opacity: number): void {
    tweens.stopAllOf(this.node);
    tween(this.node).to(0.25, { opacity }).start();
  }

  private drawHoles(starts: readonly Hole[], ends: readonly Hole[], share: number): void {
    const { stencil, rims } = this.parts;
    stencil.clear();
    for (let index = 0; index < ends.length; index++) {
      const hole = this.holes[index] as Hole;
      const start = starts[index] as Hole;
      const end = ends[index] as Hole;
      for (const side of sides) hole[side] = start[side] + (end[side] - start[side]) * share;
      const { x, y, width, height, isRound } = hole;
      if (isRound) stencil.ellipse(x + width / 2, y + height / 2, width / 2, height / 2).fill();
      else stencil.roundRect(x, y, width, height, CORNER).fill();
      rims.children[index]?.setSize(width, height).setPosition(x + width / 2, y + height / 2);
    }
  }
}

const sides = ['x', 'y', 'width', 'height'] as const;

/**
 * Returns the hole shrunk to a point in its middle. A hole that is no longer needed shrinks like
 * this until it disappears.
 */
const shrunk = ({ x, y, width, height, isRound }: Hole): Hole => ({
  ...{ x: x + width / 2, y: y + height / 2, width: 0, height: 0 },
  isRound,
});

/**
 * Returns a wider hole, from which the spotlight closes in on its target. For a hint, which doesn't
 * dim the screen, it is only a little wider.
 */
function widened(hole: Hole, alpha: number): Hole {
  const by = alpha > 0 ? IRIS : IRIS / 6;
  const { x, y, width, height } = hole;
  return { ...hole, x: x - by / 2, y: y - by / 2, width: width + by, height: height + by };
}
