/*
 * Shows the ranking window of one event and decides which of its lists is on screen. Every switch
 * goes through showList, which stores the list type and day, matches the buttons and the note to
 * them, and hands RankList the pages with callbacks for loading more. RankList reports what it
 * shows, and showLeaders puts the first of those players on the podium. Opening the window, a due
 * reload and a shared profile start over through resetToDayList. Work that waits for the server or
 * the player checks afterwards that the window is still there before it changes anything.
 */
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { fade, Label, Node, registered, Sprite, ToggleGroup, tween, tweens } from '../../engine';
import { cancelProfileRequest } from '../../platform/login/profile';
import { pbMsg } from '../../protocol/messages';
import { PLButton } from '../../ui';
import { Clock } from '../../ui/clock';
import { showFramedAvatar } from '../../ui/decorate/player-look';
import { startGreeting } from '../../ui/greeting';
import { showBoughtOutfitParts } from '../window/skin';
import { RankDay } from './event-ranking';
import { playIdleCycle } from './idle-cycle';
import { ListAge } from './list-age';
import { promptToShareProfile } from './profile-prompt';
import { RankList } from './rank-list';
import {
  type BaseRankRuleViewController,
  type BaseRankViewController,
  rankControllers,
} from './rank-view-controllers';
import { SkinnedView } from './skinned-view';

const { RANK_TYPE_DAY, RANK_TYPE_GROUP, RANK_TYPE_TOTAL } = pbMsg.EnRankType;
/**
 * The order must match the toggles of today_tab_bg, because a toggle's index is turned into a type
 * here, and showList turns the type back into an index.
 */
const tabs = [RANK_TYPE_DAY, RANK_TYPE_GROUP, RANK_TYPE_TOTAL] as const;
/** Text keys of the notices that empty lists show after the end of play. */
const emptyAfterRun = {
  [RANK_TYPE_DAY]: 'event_rank_no_today',
  [RANK_TYPE_GROUP]: 'event_rank_no_group',
  [RANK_TYPE_TOTAL]: 'rank_list_empty',
} as const;

/**
 * The lists of an event's ranking: today's, yesterday's, that of the player's group, and that of
 * all days together.
 */
@registered('RankView')
export class RankView extends SkinnedView {
  declare viewController: BaseRankViewController;
  private readonly parts = this.needs({
    podium: Node,
    clock: Node,
    today_tab_bg: ToggleGroup,
    yesterdayTabNode: Node,
    list_note: Label,
    ystday_btn: PLButton,
    today_btn: PLButton,
    refresh_btn: PLButton,
    tip: PLButton,
    rank_list: Node,
    profile_btn: Node,
  });
  private readonly list = this.addChildView(new RankList());
  private readonly clock = this.addChildView(new Clock());
  private curType: pbMsg.EnRankType = RANK_TYPE_DAY;
  private curDay = RankDay.Today;
  private readonly age = new ListAge();
  /**
   * The ids of the players on the podium. If they stay the same, loading another page doesn't
   * animate them again.
   */
  private leaders = '';

  protected override onInit(): void {
    super.onInit();
    const { parts } = this;
    this.list.bindNode(parts.rank_list);
    this.clock.bindNode(parts.clock);
    parts.today_tab_bg.onSelect = (index) => this.showList(tabs[index] ?? RANK_TYPE_DAY);
    parts.today_btn.onTouchEnd = () => this.showList(RANK_TYPE_DAY);
    parts.ystday_btn.onTouchEnd = () => {
      if (this.ranking.hasRankingOfYesterday) this.showList(RANK_TYPE_DAY, RankDay.Yesterday);
      else tip('UI_no_eode');
    };
    parts.refresh_btn.onTouchEnd = () => void this.letPlayerChooseGroup();
    parts.tip.onTouchEnd = () => this.rulesWindow.showView();
    const scene = this.skin.find('bg01');
    if (scene) playIdleCycle(scene);
    else startGreeting(this.skin);
    this.addEventListener(EventName.PASSCAED_BUY_SUCCESS, this.dressHero);
    this.eachSecond(() => {
      // A window that isn't active can skip the check, because onOpen loads the lists again.
      if (!this.isActive()) return;
      // The lists are loaded again after a long pause, and when the next day of the run begins,
      // because today's list then becomes yesterday's.
      if (!this.ranking.isAvailable) this.viewController.hideRankWindows();
      else if (this.age.consumeReloadDue(this.ranking.daysSinceStart)) this.resetToDayList();
    });
  }

  protected override onOpen(): void {
    this.dressHero();
    this.resetToDayList();
    // Isn't awaited, so the list loads behind the prompt. If the prompt succeeds, the list is
    // loaded a second time.
    void this.offerToShareProfile();
  }

  protected override onOpenAnimationComplete(): void {
    this.rulesWindow.showRule();
  }

  protected override onClose(): void {
    // The loaded pages aren't dropped here. The controller does that in viewDidDisappear.
    this.list.clear();
    this.clock.hideTimeOut();
    cancelProfileRequest();
  }

  private get rulesWindow(): BaseRankRuleViewController {
    return Entry.require(rankControllers.rule[this.viewController.rankName]);
  }

  private dressHero(): void {
    showBoughtOutfitParts(this.skin, this.viewController.rankName);
  }

  /** Discards all loaded lists, and then loads and shows the list of the day. */
  private resetToDayList(): void {
    const { ranking } = this;
    // Must come before showList, which would otherwise get the old pages from getRankData.
    ranking.clearRankData();
    // Uses the same day count that the check in onInit passes to consumeReloadDue, so a change of
    // day is measured from this load.
    this.age.markLoaded(ranking.daysSinceStart);
    this.clock.setTimeOutByWhatTime(ranking.activity?.endOpenTime ?? 0);
    // After the end of play, there is no list for today, so the last day's list is shown.
    const hasClosed = ranking.activity?.isOnlineButClose();
    this.showList(RANK_TYPE_DAY, hasClosed ? RankDay.Yesterday : RankDay.Today);
  }

  /**
   * Yesterday's list has no tab of its own: it is the day type with another day. For it, the tab
   * bar and ystday_btn fade out, while yesterdayTabNode and today_btn fade in.
   */
  private showList(rankType: (typeof tabs)[number], day = RankDay.Today): void {
    const { parts, ranking } = this;
    // Both fields must be set before noteKey is read below, because it chooses the text from them.
    this.curType = rankType;
    this.curDay = day;
    const isYesterday = day === RankDay.Yesterday;
    const hasClosed = ranking.activity?.isOnlineButClose();
    parts.today_tab_bg.selectedIndex = tabs.indexOf(rankType);
    fade(parts.today_tab_bg.node, !isYesterday);
    fade(parts.yesterdayTabNode, isYesterday);
    fade(parts.today_btn.node, isYesterday);
    fade(parts.ystday_btn.node, rankType === RANK_TYPE_DAY && !isYesterday);
    fade(parts.refresh_btn.node, rankType === RANK_TYPE_GROUP && ranking.canChangeGroup);
    parts.list_note.string = i18nManager.getLabel(this.noteKey);
    if (rankType === RANK_TYPE_GROUP) void this.showGroupNumber();

    // Empties the podium, so that the previous list's leaders don't stand above the new list while
    // it loads. It also resets the remembered ids, so leaders that both lists share are animated
    // again.
    this.showLeaders([]);
    this.list.showRanking({
      pages: ranking.getRankData(rankType, day),
      // Keeps the type and day of this call instead of reading curType and curDay, so a later page
      // still belongs to the list that asked for it.
      requestNextPage: () => ranking.requestRankData(rankType, day),
      ...(hasClosed && { emptyText: emptyAfterRun[rankType] }),
      scoreIcon: this.skin.find('point')?.component(Sprite).frame,
      lookOf: ({ rankId }) => ({ propsId: ranking.prizePropsIdAt(rankType, rankId) }),
      onShown: ({ rankList }) => this.showLeaders(rankList),
    });
  }

  private get noteKey(): string {
    const hasClosed = this.ranking.activity?.isOnlineButClose();
    // Must be tested first, because yesterday's list also has the day type and would otherwise get
    // today's note.
    if (this.curDay === RankDay.Yesterday) return 'event_rank_note_settled';
    if (this.curType === RANK_TYPE_TOTAL) return 'event_rank_note_total';
    if (this.curType === RANK_TYPE_DAY)
      return hasClosed ? 'UI_national_end' : 'event_rank_note_day';
    return hasClosed ? 'event_rank_note_settled' : 'event_rank_note_group';
  }

  /**
   * Adds the group's number to the note above the list. If the server can't be reached, the note
   * stays without the number, and the list reports the problem.
   */
  private async showGroupNumber(): Promise<void> {
    const group = await this.ranking.requestRankGroup();
    // During the request the player may have switched to another tab, whose note must not be
    // overwritten with the group's number.
    if (!group || !this.isValid() || this.curType !== RANK_TYPE_GROUP) return;
    const name = i18nManager.getLabel('UI_group_num', [group]);
    // Builds the whole note anew instead of extending the shown text, so repeated calls can't add
    // the number twice.
    this.parts.list_note.string = `${name} · ${i18nManager.getLabel(this.noteKey)}`;
  }

  /**
   * The podium has as many places as it has child nodes. If there are fewer players, the faces
   * left over shrink and are switched off.
   */
  private showLeaders(ranks: readonly pbMsg.Rank[]): void {
    const steps = this.parts.podium.children;
    const leaders = ranks.slice(0, steps.length);
    // An empty list gives an empty string, which is also the initial value, so clearing an empty
    // podium does nothing.
    const ids = leaders.map(({ userId }) => userId).join();
    if (ids === this.leaders) return;
    this.leaders = ids;
    for (const [index, step] of steps.entries()) {
      const [rank, face] = [leaders[index], step.child('face')];
      // An earlier change may still be running, and its callbacks could put the previous player
      // back or switch the face off.
      tweens.stopAllOf(face);
      const change = tween(face)
        .to(face.active ? 0.1 : 0, { scale: 0 })
        .call(() => {
          face.active = rank !== undefined;
        });
      if (rank) {
        const [avatar, frame] = [face.child('avatar'), face.child('frame')];
        // The picture changes while the scale is 0, so the swap isn't seen. The delay is longest
        // for the first place: with three steps, the places wait 0.24, 0.16 and 0.08 seconds, and
        // the winner appears last.
        change
          .call(() => showFramedAvatar(avatar.component(Sprite), frame.component(Sprite), rank))
          .delay(0.08 * (steps.length - index))
          .to(0.26, { scale: 1 }, { easing: 'backOut' });
      }
      change.start();
    }
  }

  private async offerToShareProfile(): Promise<void> {
    if ((await promptToShareProfile(this.parts.profile_btn)) && this.isActive())
      this.resetToDayList();
  }

  private async letPlayerChooseGroup(): Promise<void> {
    // The live event may have ended since the button was shown.
    if (!this.ranking.canChangeGroup) return this.showList(RANK_TYPE_GROUP);
    const choice = Entry.require(rankControllers.group[this.viewController.rankName]);
    const outcome = await choice.popUpGroupSltPanel();
    // The outcome is also "changed" when the server answers that the only change was already used.
    // Showing the list again then updates refresh_btn too.
    if (outcome === 'changed' && this.isActive()) this.showList(RANK_TYPE_GROUP);
  }
}
