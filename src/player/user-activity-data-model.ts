import { pbMsg } from '../protocol/messages';
import { createAreaClass } from './record-model';

/**
 * The data of the live events. Each event's part exists even if the player has never taken part in
 * that event.
 */
export class UserActivityDataModel extends createAreaClass(pbMsg.UserActivityData) {
  override littleShopData = pbMsg.LittleShopData.create();
  override giftActivityData = pbMsg.GiftActivityData.create();
  override jigsawData = pbMsg.JigsawData.create();
  override bankData = pbMsg.BankData.create();
  override butterFlyData = pbMsg.ButterFlyData.create();
  override balloonData = pbMsg.ButterFlyData.create();
  override petData = pbMsg.PetActivityData.create();
  override scratchData = pbMsg.ScratchData.create();
  override halloweenData = pbMsg.HalloweenData.create();
  override fireflyData = pbMsg.FireflyData.create();
  override workshopData = pbMsg.WorkshopData.create();
  override candyMatchData = pbMsg.CandyMatchData.create();

  countUnplacedJigsawPieces(place: number): number {
    return this.jigsawData.blocks.find(({ point }) => point === place)?.value ?? 0;
  }

  setUnplacedJigsawPieces(place: number, count: number): void {
    const { blocks } = this.jigsawData;
    const entry = blocks.find(({ point }) => point === place);
    if (entry) entry.value = count;
    else blocks.push(pbMsg.JigsawMap.create({ point: place, value: count }));
  }
}
