import type { ResourceItem } from '../../board/model/item-kinds';
import { boardHooks, cellPositions } from '../../board/model/ports';
import type { Scope } from '../../core/port';
import { tip } from '../../core/tips-manager';
import { playerPorts } from '../../player/ports';
import type { ResourceType } from '../../player/resource-type';
import { passOf } from './pass-card-controller';
import type { PassName } from './pass-settings';

/**
 * Lets the player tap board items of `resourceType` to turn them into points of a pass. While the
 * pass is closed, the items stay on the board. `report` is the name of the analytics event.
 */
export function registerPassPointItems(
  scope: Scope,
  name: PassName,
  resourceType: ResourceType,
  report: string,
): void {
  const isOurs = (item: ResourceItem) => item.resType === resourceType;
  scope.add(boardHooks.refusesCollect, (item) => {
    if (!isOurs(item) || passOf(name).isOpenCanPlay) return false;
    tip('UI_national_end');
    return true;
  });
  scope.add(boardHooks.collectForEvent, (item, from) => {
    if (!isOurs(item)) return false;
    const pass = passOf(name);
    playerPorts.report(report, { item_id: item.itemId, current_item_num: pass.passCardValue });
    const animationPoint = cellPositions.worldPointOf(from);
    pass.addExpAndUplevel(item.resRewardCount, { resourceType, animationPoint });
    return true;
  });
}
