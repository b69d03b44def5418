import { type Node, type Point, stage } from '../../engine';

/**
 * The end of a flight, in the coordinates of the flight's layer. It is updated if the target moves
 * because the screen's size changes.
 */
export class FlightGoal implements Point {
  x = 0;
  y = 0;

  /** `target` returns a point in world coordinates. */
  constructor(
    private readonly layer: Node,
    private readonly target: () => Readonly<Point>,
  ) {
    stage.on('resize', this.updatePosition, this);
    this.updatePosition();
  }

  /** Must be called when the flight has ended. */
  stopFollowing(): void {
    stage.offOwner(this);
  }

  private updatePosition(): void {
    Object.assign(this, this.layer.toLocal(this.target()));
  }
}
