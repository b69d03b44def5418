import { PopupJudge } from '../../activities/popups/popup-judge';
import { preloadWindows } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import { waitUntil } from '../../core/until';
import { registered } from '../../engine';
import { isGuideDue } from '../../guide/guide-gates';
import { GuideManager } from '../../guide/guide-manager';
import { GuideTrigger } from '../../guide/guide-trigger';
import { passOf } from '../../passcard/model/pass-card-controller';
import { passWindowOf } from '../../passcard/window/pass-card-view-controller';
import { PlayerManager } from '../../player/player-manager';
import type { AnyViewController } from '../../ui';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { TabBarViewController } from '../../ui/tabs/tab-bar-view-controller';
import { TabStage } from '../../ui/tabs/tab-stage';
import { CardController } from '../model/card-controller';
import type { CardData } from '../model/card-data';
import { CardGroupSelectType } from '../model/card-define';
import { CardIntroduceViewController } from './album-windows';
import type { CardView } from './views/card-view';

const lessons = ['CardIntroChecker', 'CardDivinationChecker'] as const;

const cards = () => CardController.instance;
const tabs = () => Entry.require(TabBarManager).currentTabViewController;

@registered('CardViewController')
export class CardViewController extends TabBarViewController<CardView> {
  /** The card whose energy the guide teaches the player to claim. */
  guideCardData: CardData | null = null;
  private isEnergyGuideWaiting = false;
  private isShowingPopups = false;

  /**
   * Shows the player that the tab has been unlocked, and starts the guide to it. Returns false if
   * the tab is still locked or the guide isn't due.
   */
  tryStartUnlockGuide(): boolean {
    return tabs()?.tryExecuteTabUnlockGuide(TabStage.Card, 'ClickCardTabChecker') ?? false;
  }

  /**
   * Opens the album if the guide to the energy of the player's first card is due. The guide starts
   * as soon as the page is there.
   */
  tryStartCardEnergyGuide(cardId: string): void {
    const card = cards().getCardData(cardId);
    if (!card?.canReward()) return;
    if (!isGuideDue('MainCardFirstOpenChecker') && !isGuideDue('SeasonCardFirstOpenChecker'))
      return;
    this.guideCardData = card;
    this.isEnergyGuideWaiting = true;
    if (this.isFocused) void this.scheduleGuideOrPopups();
    else if (!tabs()?.showViewController(TabStage.Card)) this.isEnergyGuideWaiting = false;
  }

  /**
   * Call this when the page is in front. As soon as the player pauses, it starts a guide that is
   * due. If there is none, it shows the results of past seasons, the new season, and the rewards of
   * the pass.
   */
  async scheduleGuideOrPopups(): Promise<void> {
    if (this.isShowingPopups) return;
    this.isShowingPopups = true;
    try {
      if (await this.waitUntilPlayerPauses()) await this.startGuideOrPopups();
    } finally {
      this.isShowingPopups = false;
    }
  }

  private async startGuideOrPopups(): Promise<void> {
    // The guides to the first card don't count here. They wait until the player opens a box, and
    // the settlement of a season must not wait for that.
    if (this.startGuide() || lessons.some(isGuideDue)) return;
    if ((await this.settleAndIntroduceSeasons()) === 'interrupted' || !this.isFocused) return;
    const pass = passOf('cards');
    const window = passWindowOf('cards');
    const isDue = () => pass.isOpenToPlayer && pass.isHasUnGeted() && pass.level > 2;
    if (isDue() && (await this.preloadAndWaitForPause(window)) && isDue()) window.showView();
  }

  protected override onFocus(): void {
    // The player has found the page, so the guide to it is no longer needed.
    GuideManager.instance.finishGuide('ClickCardTabChecker');
  }

  protected override onResign(): void {
    this.isEnergyGuideWaiting = false;
  }

  private startGuide(): boolean {
    const card = this.isEnergyGuideWaiting ? this.guideCardData : null;
    this.isEnergyGuideWaiting = false;
    if (!card) {
      return !!this.view?.hasLoadedButtons && lessons.some((lesson) => GuideTrigger.run(lesson));
    }
    const isOnOtherTab = card.isMainCard() && cards().cardActivityValid;
    if (!isOnOtherTab) this.view?.revealGroupOf(card);
    return GuideTrigger.run(
      isOnOtherTab ? 'MainCardFirstOpenChecker' : 'SeasonCardFirstOpenChecker',
    );
  }

  /**
   * Settles past seasons, and then introduces a new one. After an interruption, for example because
   * the player has left the page, no other window may open.
   */
  private async settleAndIntroduceSeasons(): Promise<'done' | 'interrupted'> {
    const { userCardData } = cards();
    const isUnseen = () => cards().cardActivityValid && userCardData.cardCollect === 0;
    const findSeason = () =>
      cards().getNeedSettleMatchData() ?? (isUnseen() ? cards().curMatchData : undefined);
    if (!findSeason()) return 'done';
    const window = Entry.require(CardIntroduceViewController);
    if (!(await this.preloadAndWaitForPause(window))) return 'interrupted';
    const season = findSeason();
    if (!season) return 'done';
    const { matchId } = season;
    const isNew = matchId === cards().curMatchId;
    if (isNew) {
      userCardData.cardCollect = 1;
      PlayerManager.sync();
    }
    const choice = await window.introduceAlbum({ type: CardGroupSelectType.MATCH, matchId });
    const isDone = choice === 'stays' && (isNew || season.isSettled);
    return isDone && this.isFocused ? this.settleAndIntroduceSeasons() : 'interrupted';
  }

  /**
   * Loads a window that opens without a tap, and waits until it doesn't interrupt the player.
   * Returns whether it may open.
   */
  private async preloadAndWaitForPause(window: AnyViewController): Promise<boolean> {
    return (await preloadWindows(window)) && this.waitUntilPlayerPauses();
  }

  /**
   * Waits until a window can open without interrupting the player. Returns false if the player has
   * left the page.
   */
  private async waitUntilPlayerPauses(): Promise<boolean> {
    const judge = Entry.require(PopupJudge);
    await waitUntil(() => !this.isViewVisible || (this.isFocused && judge.isPageIdle));
    return this.isFocused;
  }
}
