import { type Node, type Point, stage } from '../../engine';

/** Where a flight ends, in the space of its layer; the target may move when the screen changes its size. */
export class FlightGoal implements Point {
  x = 0;
  y = 0;

  /** `target` is in the world. */
  constructor(
    private readonly layer: Node,
    private readonly target: () => Readonly<Point>,
  ) {
    stage.on('resize', this.updatePosition, this);
    this.updatePosition();
  }

  /** The flight is over. */
  stopFollowing(): void {
    stage.offOwner(this);
  }

  private updatePosition(): void {
    Object.assign(this, this.layer.toLocal(this.target()));
  }
}
