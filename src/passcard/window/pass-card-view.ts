import { registered } from '../../engine';
import { BaseView } from '../../ui/base-view';

@registered('PassCardView')
export class PassCardView extends BaseView<boolean> {
  override viewPrefabDirectory(): string {
    return 'remote/-passCard/window';
  }
}
