import { pbMsg } from '../protocol/messages';
import { recordModel } from './record-model';

/**
 * The data of the live events. The part of each event exists even if the player has never had it
 * before.
 */
export class UserActivityDataModel extends recordModel(pbMsg.UserActivityData) {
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

  /** Returns how many jigsaw pieces of this kind the player has, without those already placed. */
  countUnplacedJigsawPieces(point: number): number {
    return this.jigsawData.blocks.find((block) => block.point === point)?.value ?? 0;
  }

  setUnplacedJigsawPieces(point: number, value: number): void {
    const { blocks } = this.jigsawData;
    const entry = blocks.find((block) => block.point === point);
    if (entry) entry.value = value;
    else blocks.push(pbMsg.JigsawMap.create({ point, value }));
  }
}
