import {
  MainCardGroupModel,
  MaincardModel,
  SeasonCardGroupModel,
  SeasoncardModel,
} from '../../config/models';
import type { pbMsg } from '../../protocol/messages';
import { RoomInfoProvider } from '../../rooms/model/room-info-provider';
import { CardMatchType } from './card-define';

export type CardRow = pbMsg.Maincard | pbMsg.Seasoncard;
export type GroupRow = pbMsg.SeasonCardGroup & Partial<pbMsg.MainCardGroup>;

/** Finds rows in the tables of both albums. */
export const CardHelper = {
  getCardConfigData: (cardId: string): CardRow | undefined =>
    MaincardModel.getModelById(cardId) ?? SeasoncardModel.getModelById(cardId),

  getCardGroupConfigData: (groupId: string): GroupRow | undefined =>
    MainCardGroupModel.getModelById(groupId) ?? SeasonCardGroupModel.getModelById(groupId),

  /** Whether the player has reached the room that unlocks this group of the main album. */
  canUnlockCardGroup(mainGroupId: string): boolean {
    const row = MainCardGroupModel.getModelById(mainGroupId);
    return (
      row?.groupType === CardMatchType.MAIN &&
      Number(RoomInfoProvider.mainRoom.roomId) >= Number(row.unlockId)
    );
  },
};
