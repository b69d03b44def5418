import {
  Component,
  type Frame,
  Node,
  type Point,
  type Rect,
  random,
  registered,
  Sprite,
  timers,
  tween,
} from '../../engine';

/** Seconds after which the smoke hides everything behind it. */
const RISE = 0.18;
/** Seconds for which the puffs then still grow a little, so that the cloud doesn't stand still. */
const SWELL = 0.24;
/** Seconds in which the slowest puff disappears. */
const FALL = 0.48;
/** Size of the puffs. Large areas get large puffs, so that no cloud needs many of them. */
const PUFF = { min: 90, max: 300 } as const;
/**
 * Distance between two neighbouring puffs, as a share of their size. If it were greater, there would
 * be gaps.
 */
const STEP = 0.56;

/** Hides a part of a room behind a cloud of smoke while a new object takes its place there. */
@registered('BuildSmoke')
export class BuildSmoke extends Component {
  puff: Frame | null = null;

  /**
   * Covers an area of the room. Resolves when the smoke hides it, with a function that blows the
   * smoke away.
   */
  async cover({ x, y, width, height }: Rect): Promise<() => void> {
    const cloud = new Node('cloud');
    cloud.setPosition(x + width / 2, y + height / 2);
    this.node.addChild(cloud);
    const size = Math.min(PUFF.max, Math.max(PUFF.min, 0.7 * Math.sqrt(width * height)));
    const columns = spread(width, size);
    // The lower puffs are in front of the upper ones.
    for (const top of spread(height, size).reverse())
      for (const left of columns) this.addPuff(cloud, { x: left, y: top }, size);
    await timers.sleep(RISE);
    let isThere = true;
    return () => {
      if (isThere) blowAway(cloud);
      isThere = false;
    };
  }

  /** Lets a puff swell near a place. All puffs differ a little, so that they don't form rows. */
  private addPuff(cloud: Node, place: Point, usualSize: number): void {
    const x = place.x + 0.16 * usualSize * (random.next() - 0.5);
    const y = place.y + 0.16 * usualSize * (random.next() - 0.5);
    const size = usualSize * (1.1 + 0.4 * random.next());
    const puff = new Node('puff');
    puff.addComponent(Sprite).frame = this.puff;
    puff.setSize(size, size).setPosition(0.7 * x, 0.7 * y);
    puff.angle = 40 * (random.next() - 0.5);
    puff.scale = 0;
    cloud.addChild(puff);
    tween(puff)
      .delay(0.06 * random.next())
      .to(RISE, { x, y, scale: 1 }, { easing: 'backOut' })
      .to(SWELL, { y: y + 4, scale: 1.1 }, { easing: 'sineInOut' })
      .start();
  }
}

/** Returns where puffs must be to hide a length without gaps. 0 is the middle of the length. */
function spread(length: number, size: number): number[] {
  const reach = Math.max(0, length - 0.4 * size);
  const steps = Math.max(1, Math.ceil(reach / (STEP * size)));
  return Array.from({ length: steps + 1 }, (_, step) => reach * (step / steps - 0.5));
}

/** The puffs drift apart, rise and shrink. */
function blowAway(cloud: Node): void {
  if (!cloud.isValid) return;
  for (const puff of cloud.children) {
    const seconds = FALL * (0.6 + 0.4 * random.next());
    const { x, y } = puff;
    tween(puff)
      .to(seconds, { x: 1.5 * x, y: 1.3 * y + 30 }, { easing: 'sineOut' })
      .start();
    tween(puff).to(seconds, { scale: 0 }, { easing: 'sineIn' }).start();
  }
  tween(cloud)
    .delay(FALL)
    .call(() => cloud.destroy())
    .start();
}
