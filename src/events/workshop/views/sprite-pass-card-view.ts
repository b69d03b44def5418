import { registered } from '../../../engine';
import { ClimbingPassCardView } from '../../common/climbing-pass-card-view';
import { WorkshopController } from '../workshop-controller';

/** The window of the workshop's pass, in which the fairy flies up a tower. */
@registered('SpritePassCardView')
export class SpritePassCardView extends ClimbingPassCardView {
  protected readonly event = WorkshopController.instance;

  override viewPrefabDirectory(): string {
    return 'remote/-workshop/pass';
  }
}
