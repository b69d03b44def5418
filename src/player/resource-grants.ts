import { TickManager } from '../core/tick-manager';
import { pbMsg } from '../protocol/messages';
import { decorateTypeOfReward } from './decorations';
import { createAreaClass } from './record-model';
import { OrderType } from './resource-type';

const orderLists = {
  [OrderType.Store]: 'storeOrder',
  [OrderType.Mail]: 'mailId',
  [OrderType.Notice]: 'noticeId',
  [OrderType.Invite]: 'inviteId',
  [OrderType.Send]: 'sendId',
} as const;

/** Id of a store order, mail, notice or invitation that has already given the player something. */
type GrantedId = string;

/** The lists of what was granted before, and the player's decorations. */
export class ResourceGrants extends createAreaClass(pbMsg.UserResourceData) {
  override orderData = pbMsg.OrderData.create();

  // ---- what was granted before ----

  getOrderIdsByType(type: OrderType): GrantedId[] {
    return this.orderData[orderLists[type]];
  }
  addOrderId(type: OrderType, grantedId: string): void {
    if (!this.hasOrderId(type, grantedId)) this.getOrderIdsByType(type).push(grantedId);
  }
  hasOrderId(type: OrderType, id: string): boolean {
    return this.getOrderIdsByType(type).includes(id);
  }
  cleanOrderIds(type: OrderType, unwanted: (id: string) => boolean): void {
    const list = orderLists[type];
    this.orderData[list] = this.orderData[list].filter((id) => !unwanted(id));
  }

  // ---- decorations ----

  /** A negative number of seconds means for ever. */
  addDecorate({ type: rewardType, itemId: id, amount: seconds }: pbMsg.RewardItem): void {
    const type = decorateTypeOfReward(rewardType);
    if (type === undefined) return;
    let owned = this.decorateList.find((one) => one.id === id);
    if (!owned) {
      owned = pbMsg.DecorateData.create({ type, id, endTime: 0 });
      this.decorateList.push(owned);
    }
    if (seconds < 0) owned.endTime = seconds;
    else if (owned.endTime >= 0) {
      // An expired decoration starts again now. Otherwise its new time might already be over.
      owned.endTime = Math.max(owned.endTime, TickManager.timestamp) + seconds;
    }
  }
  getDecorateDatas(type: pbMsg.EnDecorateType): pbMsg.DecorateData[] {
    return this.decorateList.filter((one) => one.type === type);
  }
}
