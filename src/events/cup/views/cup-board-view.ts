import { popupHooks } from '../../../activities/popups/ports';
import type { BoardData } from '../../../board/model/board-data';
import { BaseBoardView } from '../../../board/view/screens/base-board-view';
import { retryLoadWhileWanted } from '../../../core/assets/load-while-wanted';
import { Entry } from '../../../core/entry';
import { waitUntil } from '../../../core/until';
import { clock, registered, stage } from '../../../engine';
import { TabBarManager } from '../../../ui/tabs/tab-bar-manager';
import { TabStage } from '../../../ui/tabs/tab-stage';
import type { CupData } from '../cup-data';
import { CupIntroSelectType } from '../cup-define';
import { CupIntroViewController } from '../cup-windows';
import { userCups } from '../user-cup-data-model';

/**
 * Seconds for which the player sees the board of a new cup before the window with the rules opens.
 */
const FIRST_LOOK = 0.5;
/**
 * Until this many seconds after the player's arrival, no other window may open before the rules.
 */
const RULES_FIRST = 5;

const tabs = () => Entry.require(TabBarManager).currentTabViewController;
/**
 * Whether the board is the open page. Returns false as soon as the player is on the way to another
 * page.
 */
const isBoardChosen = () => tabs()?.isInTabBarStage(TabStage.Board) ?? false;

/** Shows the board of the cup that was current when this view was created. */
@registered('CupBoardView')
export class CupBoardView extends BaseBoardView {
  private shownCup: CupData | undefined;
  /** When the player arrived at the board, as a time of `clock`. */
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

  /**
   * Opens the rules as soon as they are loaded. The player hasn't asked for them, so play continues
   * until then.
   */
  private async showRulesOnce(): Promise<void> {
    if (this.isLoadingRules) return;
    const rules = Entry.require(CupIntroViewController);
    const { viewManager } = rules;
    const isDue = () => this.shouldShowRules && isBoardChosen();
    this.isLoadingRules = true;
    await retryLoadWhileWanted(
      'The window with the rules of the cup',
      () => viewManager.preloadViewController(rules),
      isDue,
    );
    await waitUntil(() => !stage.touches.isTappingOrDragging && viewManager.showingMaskCount === 0);
    this.isLoadingRules = false;
    if (isDue()) rules.showViewWithType(CupIntroSelectType.LEVEL);
  }

  /** A closed cup can't be won any more, so its rules aren't shown. */
  private get shouldShowRules(): boolean {
    return this.isActive() && this.cup.isOpen && !this.cup.hadShowRule;
  }

  private get cup(): CupData {
    this.shownCup ??= userCups().currentCupData;
    if (!this.shownCup) throw new Error('Call `switchCupAndSettle` before the cup board opens.');
    return this.shownCup;
  }
}
