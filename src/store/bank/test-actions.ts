import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Point } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';
import { BankController } from './bank-controller';

/** Replaces the piggy bank by a new one of the first tier, with the savings of a small order. */
function startNewBank(from: Point): void {
  PlayerManager.instance.userData.activityData.bankData = pbMsg.BankData.create();
  BankController.instance.tryAddScore(1, from);
  PlayerManager.sync();
  EventManager.dispatch(EventName.BANK_PROGRESS_UPDATE);
}

export const testActions: TestActions = { [TestFun.ShowStory]: { run: startNewBank } };
