import { registered } from '../../engine';
import { BaseView } from '../../ui';
import type { TutorialParams, TutorialTargets } from '../tutorial-defines';

@registered('TutorialView')
export class TutorialView extends BaseView<TutorialParams> {
  override viewPrefabDirectory(): string {
    return 'gameassets/-views/tutorial';
  }
  aim(_targets: TutorialTargets): void {}
  rest(): void {}
}
