import { BoardController } from '../../board/model/board-controller';
import { BoardType } from '../../board/model/game-board-define';
import { LevelChallengePassModel, SummerItemModel } from '../../config/models';
import { PlayerManager } from '../../player/player-manager';
import { createAreaClass } from '../../player/record-model';
import { pbMsg } from '../../protocol/messages';
import { CupData } from './cup-data';
import { CupBoardConfigMap } from './cup-define';

/**
 * The cups in the player's record. `cupDatas` contains only the cups that the tables no longer
 * have, so that saving preserves them.
 */
export class UserCupDataModel extends createAreaClass(pbMsg.UserCupData) {
  /** All cups of the tables, in the order of their table. */
  cups: readonly CupData[] = [];

  /**
   * The cup that the player is in. Undefined in the main game, even while a challenge is running.
   */
  get currentCupData(): CupData | undefined {
    return this.getCupData(this.curCupId);
  }

  getCupData(cupId: string): CupData | undefined {
    return this.cups.find((cup) => cup.cupId === cupId);
  }

  cupOfItem(itemId: string): CupData | undefined {
    const chain = SummerItemModel.getModelById(itemId)?.ownchain ?? '';
    return this.cups.find(({ config }) => config.chains.includes(chain));
  }

  /**
   * Makes this cup's board the current cup board. On the boards of other cups, time stands still
   * until the player returns to them. An empty id leaves all cups.
   */
  selectCup(cupId: string): void {
    const cup = this.getCupData(cupId);
    this.curCupId = cup?.cupId ?? '';
    if (cup) BoardController.boardDatas.set(BoardType.CUP, cup.boardData);
    else BoardController.boardDatas.delete(BoardType.CUP);
  }

  override serialization(): pbMsg.UserCupData {
    const { curCupId, achieveCupId, achieveDatas } = this;
    const cupDatas = [...this.cups.flatMap((cup) => cup.serialization() ?? []), ...this.cupDatas];
    return pbMsg.UserCupData.create({ curCupId, cupDatas, achieveCupId, achieveDatas });
  }

  override deserialization(saved: pbMsg.UserCupData | null | undefined): this {
    super.deserialization(saved);
    this.cups = LevelChallengePassModel.modelsArray.flatMap((row) => {
      const config = CupBoardConfigMap[row.id];
      const record = this.cupDatas.find(({ cupId }) => cupId === row.id);
      return config ? new CupData(row, config, record) : [];
    });
    this.cupDatas = this.cupDatas.filter(({ cupId }) => !this.getCupData(cupId));
    this.selectCup(this.curCupId);
    return this;
  }
}

export const userCups = (): UserCupDataModel =>
  PlayerManager.instance.userData.getArea(UserCupDataModel);
