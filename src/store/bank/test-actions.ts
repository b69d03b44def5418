import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import type { TestActions } from '../../ui/developer/test-actions';
import { TestFun } from '../../ui/developer/test-fun';

/** Clears the piggy bank. The next order opens the first bank again. */
function resetBank(): void {
  PlayerManager.instance.userData.activityData.bankData = pbMsg.BankData.create();
  PlayerManager.sync();
  EventManager.dispatch(EventName.BANK_PROGRESS_UPDATE);
}

export const testActions: TestActions = { [TestFun.ShowStory]: { run: resetBank } };
