import { boardPorts } from '../../board/view/ports';
import type { ConfigRow } from '../../config/config-model';
import { ShopModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { TipsManager } from '../../core/tips-manager';
import { type Point, registered } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType, UseType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import { statusPorts } from '../../ui/status/ports';
import type { PlusPowerView } from './plus-power-view';
import './plus-power-view';

/** The row of the store that sells energy for diamonds. */
const DIAMOND_ROW = '1090113';

export interface PowerOptions {
  /** Told at the end whether the player has more energy than before. */
  readonly closeCallback?: (gotPower: boolean) => void;
  /** Told at the end whether the player paid for it. */
  readonly hasBuyPowerCall?: (boughtPower: boolean) => void;
}

/** Sells energy. Each refill of a day costs more than the one before it. */
@registered('PlusPowerViewController')
export class PlusPowerViewController extends BaseViewController<PlusPowerView> {
  protected override onInit(): void {
    statusPorts.buyEnergy = () => this.showView({});
    boardPorts.offerEnergy = () => this.tryTriggerPowerGift();
  }

  /** A tap on the board failed for want of energy. Answers whether there is some to be had. */
  tryTriggerPowerGift(): boolean {
    const isForSale = this.getBuyPackModelPrice() >= 0;
    if (isForSale && !this.isViewVisible) this.showView({});
    return isForSale;
  }

  get diamondShopModel(): ConfigRow<pbMsg.Shop> | undefined {
    return ShopModel.getModelById(DIAMOND_ROW);
  }

  /** Energy of one refill. */
  get refill(): number {
    return Number.parseInt(this.diamondShopModel?.itemsnum ?? '', 10) || 0;
  }

  /** The very first refill, where the server gives it away. */
  get isFirstFree(): boolean {
    const { diamondBuyPoweCount } = PlayerManager.instance.userResData;
    return SDKManager.Pay.hasFirstFree && diamondBuyPoweCount === 0;
  }

  /** In diamonds, 0 for nothing; -1 when it is not for sale. */
  getBuyPackModelPrice(): number {
    const price = this.diamondShopModel?.price ?? 0;
    if (price <= 0 || this.refill <= 0) return -1;
    return this.isFirstFree ? 0 : price * (1 + this.boughtToday);
  }

  /** The free one doesn't make the others dearer. */
  addDiamondGetPowerCount(): void {
    const { userData, userResData } = PlayerManager.instance;
    const count = this.boughtToday + (this.isFirstFree ? 0 : 1);
    userResData.addDiamondBuyPoweCount();
    userData.shopData.setGoodsBuyNumberById(DIAMOND_ROW, count);
    userData.shopData.setRefreshTimeById(DIAMOND_ROW, TickManager.timestamp);
  }

  /** Takes the price that the player saw and gives the energy, or says why not. */
  buyPower(price: number, from: Point): boolean {
    if (price < 0 || price !== this.getBuyPackModelPrice()) return false;
    const { userResData } = PlayerManager.instance;
    const { Diamond, Power } = ResourceType;
    const isPaid =
      userResData.getResourceByType(Diamond) >= price &&
      userResData.minusResource(Diamond, price, UseType.BuyPower);
    if (!isPaid) {
      Entry.getManager(TipsManager)?.show('tishi_nodiamond');
      statusPorts.buyDiamonds();
      return false;
    }
    this.addDiamondGetPowerCount();
    userResData.addResource(Power, this.refill, {
      getType: GetType.DiamondBuy,
      price,
      startWorldPoint: from,
    });
    PlayerManager.sync();
    return true;
  }

  private get boughtToday(): number {
    const { shopData } = PlayerManager.instance.userData;
    const isToday = TickManager.instance.isTimeToday(shopData.getRefreshTimeById(DIAMOND_ROW));
    return isToday ? shopData.getGoodsBuyNumberById(DIAMOND_ROW, 0) : 0;
  }
}
