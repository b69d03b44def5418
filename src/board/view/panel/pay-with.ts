import { Entry } from '../../../core/entry';
import { TipsManager } from '../../../core/tips-manager';
import { PlayerManager } from '../../../player/player-manager';
import { ResourceType, type UseType } from '../../../player/resource-type';
import { statusPorts } from '../../../ui/status/ports';

/** Tells the player what is missing, and where there is more of it. */
export function payWith(resource: ResourceType, price: number, use: UseType): boolean {
  const { userResData } = PlayerManager.instance;
  const isPaid =
    userResData.getResourceByType(resource) >= price &&
    userResData.minusResource(resource, price, use);
  if (isPaid) return true;
  const isDiamond = resource === ResourceType.Diamond;
  Entry.getManager(TipsManager)?.show(isDiamond ? 'tishi_nodiamond' : 'tishi_nocoins');
  if (isDiamond) statusPorts.buyDiamonds();
  return false;
}
