import { LevelModel } from '../config/models';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { PlayerManager } from '../player/player-manager';
import { ResourceType } from '../player/resource-type';
import type { TestActions } from '../ui/developer/test-actions';
import { TestBox } from '../ui/developer/test-box';
import { TestFun } from '../ui/developer/test-fun';
import { levelAnnounced } from '../ui/level/ports';
import { PopupJudge } from './popups/popup-judge';
import { popupOrder } from './popups/popup-order';
import { ViewAutoPopupFlow } from './popups/view-auto-popup-flow';

/**
 * Sets the player's level at once, so that any live event can be tested. The windows and rewards of
 * the levels in between are skipped.
 */
function jumpToLevel(text: string): void {
  if (!LevelModel.getModelById(text)) return;
  const { playerData, resData } = PlayerManager.instance.userData;
  playerData.level = Number(text);
  resData.setResourceByType(ResourceType.Exp, 0);
  PlayerManager.sync();
  EventManager.dispatch(EventName.UP_LEVEL);
  levelAnnounced.emit();
  ViewAutoPopupFlow.executeLevelUpProcess();
}

/** Lists the pop-ups whose names contain this text, each with the reason why it doesn't open. */
const whyNotShown = (text: string): string =>
  popupOrder
    .filter((name) => name.toLowerCase().includes(text.toLowerCase()))
    .map((name) => `${name}: ${PopupJudge.whyNotShown(name) ?? 'it is open or opens now'}`)
    .join('\n');

export const testActions: TestActions = {
  [TestFun.WhyNoPopup]: {
    prompt: 'test_prompt_popup',
    run: (_, text) => TestBox.showReport(() => whyNotShown(text)),
  },
  [TestFun.SetLevel]: { prompt: 'test_prompt_level', run: (_, text) => jumpToLevel(text) },
};
