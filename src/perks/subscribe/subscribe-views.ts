import { fade, registered } from '../../engine';
import { PerkView } from '../perk-view';
import { type NoticesViewController, SubscribeIdType } from './notices-view-controller';

/**
 * Window with a list of the kinds of notices. Each kind that the player has accepted has a tick.
 */
export abstract class NoticesView extends PerkView {
  declare viewController: NoticesViewController;

  override viewPrefabDirectory(): string {
    return 'remote/-perks/subscribe';
  }

  override refresh(): void {
    super.refresh();
    const remaining = this.viewController.getRemainKeys();
    for (const kind of this.viewController.kinds) {
      const tick = this.perk.steps.find(`subscribe_${SubscribeIdType[kind]}`)?.find('tick');
      if (tick) fade(tick, !remaining.includes(kind));
    }
  }
}

@registered('SubscribeView')
export class SubscribeView extends NoticesView {}

@registered('DySubscribeView')
export class DySubscribeView extends NoticesView {}
