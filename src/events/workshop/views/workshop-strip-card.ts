import type { Point } from '../../../engine';
import { PassEntranceView } from '../../../passcard/entrance/pass-strip-card';
import { passOf } from '../../../passcard/model/pass-card-controller';

/** The card of the workshop's pass in the row of order cards. Bells land at the end of its bar. */
export class WorkshopEntrance extends PassEntranceView {
  protected readonly pass = passOf('workshop');

  protected override get landingPoint(): Point {
    const { node, bar } = this.card.progress;
    return bar?.active
      ? bar.toWorld({ x: bar.width, y: 0 })
      : node.toWorld({ x: -node.width / 2, y: 0 });
  }
}
