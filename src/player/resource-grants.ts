import { TickManager } from '../core/tick-manager';
import { pbMsg } from '../protocol/messages';
import { decorateTypeOfReward } from './decorations';
import { recordModel } from './record-model';
import { OrderType } from './resource-type';

const orderLists = {
  [OrderType.Store]: 'storeOrder',
  [OrderType.Mail]: 'mailId',
  [OrderType.Notice]: 'noticeId',
  [OrderType.Invite]: 'inviteId',
  [OrderType.Send]: 'sendId',
} as const;

/** What was granted already, and decorations, which last for a while. */
export class ResourceGrants extends recordModel(pbMsg.UserResourceData) {
  override orderData = pbMsg.OrderData.create();

  // ---- what was granted before ----

  getOrderIdsByType(type: OrderType): string[] {
    return this.orderData[orderLists[type]];
  }
  addOrderId(type: OrderType, id: string): void {
    if (!this.hasOrderId(type, id)) this.getOrderIdsByType(type).push(id);
  }
  hasOrderId(type: OrderType, id: string): boolean {
    return this.getOrderIdsByType(type).includes(id);
  }
  cleanOrderIds(type: OrderType, unwanted: (id: string) => boolean): void {
    const list = orderLists[type];
    this.orderData[list] = this.orderData[list].filter((id) => !unwanted(id));
  }

  // ---- decorations ----

  /** The amount is the seconds that it lasts; below 0 it has no end. */
  addDecorate({ type: rewardType, itemId: id, amount }: pbMsg.RewardItem): void {
    const type = decorateTypeOfReward(rewardType);
    if (type === undefined) return;
    let owned = this.decorateList.find((one) => one.id === id);
    if (!owned) {
      owned = pbMsg.DecorateData.create({ type, id, endTime: 0 });
      this.decorateList.push(owned);
    }
    if (amount < 0) owned.endTime = amount;
    else if (owned.endTime >= 0) {
      // What has run out begins anew; its days would otherwise be used up at once.
      owned.endTime = Math.max(owned.endTime, TickManager.timestamp) + amount;
    }
  }
  getDecorateDatas(type: pbMsg.EnDecorateType): pbMsg.DecorateData[] {
    return this.decorateList.filter((one) => one.type === type);
  }
}
