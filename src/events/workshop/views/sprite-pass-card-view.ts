import { registered } from '../../../engine';
import { ClimbingPassCardView } from '../../common/climbing-pass-card-view';
import { WorkshopController } from '../workshop-controller';

/** The fairy flies up the workshop's tower. */
@registered('SpritePassCardView')
export class SpritePassCardView extends ClimbingPassCardView {
  protected readonly event = WorkshopController.instance;

  override viewPrefabDirectory(): string {
    return 'remote/-workshop/pass';
  }
}
