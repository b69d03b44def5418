import { popupHooks } from '../../../activities/popups/ports';
import type { BoardData } from '../../../board/model/board-data';
import { BaseBoardView } from '../../../board/view/screens/base-board-view';
import { Entry } from '../../../core/entry';
import { until } from '../../../core/until';
import { registered, stage } from '../../../engine';
import { TabBarManager } from '../../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../../ui/tabs/tab-stage';
import type { CupData } from '../cup-data';
import { CupIntroSelectType } from '../cup-define';
import { CupIntroViewController } from '../cup-windows';
import { userCups } from '../user-cup-data-model';

/** Seconds in which the player sees the new board before its rules come. */
const FIRST_LOOK = 0.5;

const tabs = () => Entry.require(TabBarManager).currentTabViewController;
/** Not while the player is on the way to another page. */
const isBoardChosen = () => tabs()?.isInTabBarStage(TabStage.Board) ?? false;

/** The board of the cup that was current when this view was made. */
@registered('CupBoardView')
export class CupBoardView extends BaseBoardView {
  private shownCup: CupData | undefined;

  get boardData(): BoardData {
    return this.cup.boardData;
  }

  protected override get themeName(): string {
    return this.cup.config.themeName;
  }

  protected onBackButtonHandle(): void {
    tabs()?.showViewController(TabStage.Room);
  }

  protected override onInit(): void {
    super.onInit();
    // No other window comes between the new board and its rules.
    this.scope.add(popupHooks.holdsScreen, () => this.isActive() && !this.cup.hadShowRule);
  }

  override onFocusEnd(): void {
    super.onFocusEnd();
    this.delayCall(FIRST_LOOK, () => void this.explain());
  }

  /** Nobody has asked for the rules, so the player plays on until they are there. */
  private async explain(): Promise<void> {
    const rules = Entry.require(CupIntroViewController);
    const isDue = () => this.isActive() && isBoardChosen() && !this.cup.hadShowRule;
    if (!isDue()) return;
    try {
      await rules.viewManager.preloadViewController(rules);
      await until(() => stage.touches.count === 0);
    } catch {
      // The next visit tries again.
      return;
    }
    if (isDue()) rules.showViewWithType(CupIntroSelectType.LEVEL);
  }

  private get cup(): CupData {
    this.shownCup ??= userCups().currentCupData;
    if (!this.shownCup) throw new Error('The cup board is shown outside a cup.');
    return this.shownCup;
  }
}
