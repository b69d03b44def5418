import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import type { Scope } from '../../core/port';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { pay, payOrExplain } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { createAreaClass } from '../../player/record-model';
import { GetType, ResourceType } from '../../player/resource-type';
import { areaModels } from '../../player/user-data-model';
import { pbMsg } from '../../protocol/messages';
import { BoardController } from './board-controller';
import { BoardData } from './board-data';
import { GameBoardBubble } from './game-board-bubble';
import { BoardType } from './game-board-define';
import { BoardEvent } from './item-define';
import { cellPositions, player, videoAvailability } from './ports';
import { wareHouse } from './ware-house';

/** The part of the player's record that holds the main board. */
export class UserBoardDataModel extends createAreaClass(pbMsg.UserBoardData) {
  boardData!: BoardData;

  override serialization(): pbMsg.UserBoardData {
    return this.boardData.serialization();
  }

  override deserialization(saved: pbMsg.UserBoardData | null | undefined): this {
    this.boardData = new BoardData(BoardType.MAIN, saved);
    BoardController.boardDatas.set(BoardType.MAIN, this.boardData);
    return this;
  }
}

const hasVideo = (spot: RewardAdSpot): boolean =>
  Entry.getManager(GameAdManager)?.getHasVideoByAdSpot(spot) ?? false;

export function connectBoardToPlayer(scope: Scope): void {
  scope.provide(areaModels, { boardData: UserBoardDataModel });
  const data = () => PlayerManager.instance.userData;

  scope.provide(videoAvailability, {
    canUnlock: () => hasVideo(RewardAdSpot.BoardItemUnlock),
    canSpeedUp: () => hasVideo(RewardAdSpot.BoardItemSpeedup),
  });
  scope.provide(player, {
    level: () => data().level,
    hasDiscovered: (itemId) => !data().statisticData.isNewMergeItemId(itemId),
    discover: (itemId) => data().statisticData.addNewMergeItemId(itemId),

    energy: () => {
      const { resData } = data();
      return resData.hasInfinitePower ? Infinity : resData.getResourceByType(ResourceType.Power);
    },
    spendEnergy: (cost) => pay(ResourceType.Power, cost),
    payOrExplain,
    collect: (type, count, from) =>
      data().resData.addResource(type, count, {
        getType: GetType.UseProp,
        startWorldPoint: cellPositions.worldPointOf(from),
      }),

    keepForLater: (itemId) => {
      data().unclaimedData.addItem(itemId, GetType.Board);
      EventManager.dispatch(BoardEvent.UpdateUnclaimedDisplayItem);
    },
    hasBoxBeingUnlockInWare: () => wareHouse.hasBoxBeingUnlock,

    freeBubbleTimes: () => data().playerData.freeBubbleTimes,
    countBrokenBubble: () => {
      const { playerData } = data();
      const { freeBubbleLimit } = GameBoardBubble;
      playerData.freeBubbleTimes = Math.min(playerData.freeBubbleTimes + 1, freeBubbleLimit);
    },
    doubleBetChoice: () => data().playerData,
    themeData: () => data().themeData,
    hasCompletedTask: (taskId) => data().taskData.checkTaskComplete(taskId),
    save: PlayerManager.sync,
  });
}
