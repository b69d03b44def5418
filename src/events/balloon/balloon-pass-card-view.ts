import { registered } from '../../engine';
import { ClimbingPassCardView } from '../common/climbing-pass-card-view';
import { BalloonController } from './balloon-controller';

/** The window of the balloon pass, in which a cat in a balloon rises through the sky. */
@registered('BalloonPassCardView')
export class BalloonPassCardView extends ClimbingPassCardView {
  protected readonly event = BalloonController.instance;

  override viewPrefabDirectory(): string {
    return 'remote/-balloon/pass';
  }
}
