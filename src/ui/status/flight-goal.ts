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
    stage.on('resize', this.aim, this);
    this.aim();
  }

  /** The flight is over. */
  release(): void {
    stage.offOwner(this);
  }

  private aim(): void {
    Object.assign(this, this.layer.toLocal(this.target()));
  }
}
