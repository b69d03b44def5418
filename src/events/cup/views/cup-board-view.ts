import { popupHooks } from '../../../activities/popups/ports';
import type { BoardData } from '../../../board/model/board-data';
import { BaseBoardView } from '../../../board/view/screens/base-board-view';
import { loadWhileWanted } from '../../../core/assets/load-while-wanted';
import { Entry } from '../../../core/entry';
import { until } from '../../../core/until';
import { clock, registered, stage } from '../../../engine';
import { TabBarManager } from '../../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../../ui/tabs/tab-stage';
import type { CupData } from '../cup-data';
import { CupIntroSelectType } from '../cup-define';
import { CupIntroViewController } from '../cup-windows';
import { userCups } from '../user-cup-data-model';

/** Seconds in which the player sees the new board before its rules come. */
const FIRST_LOOK = 0.5;
/** Seconds for which other windows leave the new board to its rules. */
const RULES_FIRST = 5;

const tabs = () => Entry.require(TabBarManager).currentTabViewController;
/** Not while the player is on the way to another page. */
const isBoardChosen = () => tabs()?.isInTabBarStage(TabStage.Board) ?? false;

/** The board of the cup that was current when this view was made. */
@registered('CupBoardView')
export class CupBoardView extends BaseBoardView {
  private shownCup: CupData | undefined;
  /** On the game's clock. */
  private arrival = 0;
  private isLoadingRules = false;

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
    this.scope.add(
      popupHooks.holdsScreen,
      () => this.shouldShowRules && clock.time < this.arrival + RULES_FIRST,
    );
  }

  override onFocusEnd(): void {
    super.onFocusEnd();
    this.arrival = clock.time;
    this.delayCall(FIRST_LOOK, () => void this.showRulesOnce());
  }

  /** Nobody has asked for the rules, so the player plays on until they are there. */
  private async showRulesOnce(): Promise<void> {
    if (this.isLoadingRules) return;
    const rules = Entry.require(CupIntroViewController);
    const { viewManager } = rules;
    const isDue = () => this.shouldShowRules && isBoardChosen();
    this.isLoadingRules = true;
    await loadWhileWanted('The rules', () => viewManager.preloadViewController(rules), isDue);
    await until(() => !stage.touches.isBusy && viewManager.showingMaskCount === 0);
    this.isLoadingRules = false;
    if (isDue()) rules.showViewWithType(CupIntroSelectType.LEVEL);
  }

  /** A cup that has closed can't be won any more. */
  private get shouldShowRules(): boolean {
    return this.isActive() && this.cup.isOpen && !this.cup.hadShowRule;
  }

  private get cup(): CupData {
    this.shownCup ??= userCups().currentCupData;
    if (!this.shownCup) throw new Error('The cup board is shown outside a cup.');
    return this.shownCup;
  }
}
