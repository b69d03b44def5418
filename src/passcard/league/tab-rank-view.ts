import { popupHooks } from '../../activities/popups/ports';
import { Entry } from '../../core/entry';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import {
  Atlas,
  fade,
  Label,
  Node,
  Prefab,
  registered,
  ToggleGroup,
  tween,
  Widget,
} from '../../engine';
import { cancelProfileRequest, hasUnsharedProfile } from '../../platform/login/profile';
import { PlayerManager } from '../../player/player-manager';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { BaseView, PLButton } from '../../ui';
import { canChangeRegion } from '../rank/league-rules';
import { ListAge } from '../rank/list-age';
import { promptToShareProfile } from '../rank/profile-prompt';
import { RankList } from '../rank/rank-list';
import { League } from './league';
import { gradeName, LeagueHeader } from './league-header';
import { LeagueList, type ListKind } from './league-list';
import {
  reportAllStars,
  reportOpenPeakRank,
  reportOpenRankList,
  reportOpenRegionRank,
} from './league-reports';
import { LeagueStrip } from './league-strip';
import { showRewardPipeLine, startLeagueIntroOnce } from './opening';
import { leagueDataChanged } from './ports';
import { RegionPicker } from './region-picker';
import { cityName, provinceName } from './regions';
import { prizeAndDividerFor, titleAndBadgeOf } from './row-looks';
import {
  TabPastRankViewController,
  TabRankHonorViewController,
  TabRankRuleViewController,
  TabRankTipViewController,
} from './side-windows';
import { isWeekSettling, secondsIntoWeek } from './week';

/** The list that each tab opens. In the last tab, a switch chooses one of the `regionLists`. */
const tabs = ['week', 'peak', 'province'] as const;
const regionLists = ['province', 'city'] as const;

const text = (key: string, ...values: (string | number)[]) => i18nManager.getLabel(key, values);

/**
 * LIST_END is the distance from the lower edge of the page to the list. BUTTON_STRIP is the
 * additional space that the profile button needs below the list.
 */
const LIST_END = 18;
const BUTTON_STRIP = 92;

/**
 * The page of the rank tab: the weekly league, the peak list, and the lists of the player's region.
 */
@registered('TabRankView')
export class TabRankView extends BaseView {
  private readonly parts = this.needs({
    header: Node,
    today_tab_bg: ToggleGroup,
    stageContent: Node,
    list_bar: Node,
    peak_note: Node,
    region_switch: ToggleGroup,
    change_region_btn: PLButton,
    change_rank: PLButton,
    ranking: Node,
    selectRegionPanel: Node,
    star: PLButton,
    star_icon: PLButton,
    lower_grade: PLButton,
    higher_grade: PLButton,
    tip: PLButton,
    honor_btn: PLButton,
    profile_btn: Node,
    badges: Atlas,
    region_chip: Prefab,
  });
  private header!: LeagueHeader;
  private strip!: LeagueStrip;
  private picker!: RegionPicker;
  private readonly ranking = this.addChildView(new RankList());
  /** The loaded lists. They are dropped when the player leaves the page. */
  private readonly lists = new Map<string, LeagueList>();
  private kind: ListKind = 'week';
  private readonly age = new ListAge();
  private showsLastWeek = false;
  private hasReportedPeak = false;
  private isShowingResults = false;
  /** Whether the region picker is shown in place of the list. */
  private isPicking = false;

  override viewPrefabDirectory(): string {
    return 'remote/-tabrank/main/prefab';
  }

  protected override onInit(): void {
    const { parts } = this;
    this.header = this.addChildView(new LeagueHeader(parts.badges)).bindNode(parts.header);
    this.strip = this.addChildView(new LeagueStrip(parts.badges)).bindNode(parts.stageContent);
    this.picker = this.addChildView(
      new RegionPicker(parts.region_chip, {
        confirm: (...region) => void this.confirmRegion(...region),
        cancel: () => this.showList('province'),
      }),
    );
    this.picker.bindNode(parts.selectRegionPanel);
    this.ranking.bindNode(parts.ranking);

    parts.today_tab_bg.onSelect = (index) => this.openTab(tabs[index] ?? 'week');
    parts.region_switch.onSelect = (index) => this.showList(regionLists[index] ?? 'province');
    parts.change_region_btn.onTouchEnd = () => this.tryOpenRegionPicker();
    parts.change_rank.onTouchEnd = () => void this.openLastWeekWindow();
    for (const button of [parts.star_icon, parts.lower_grade, parts.higher_grade]) {
      button.onTouchEnd = () => Entry.require(TabRankRuleViewController).showView();
    }
    parts.tip.onTouchEnd = () => Entry.require(TabRankTipViewController).showView();
    parts.honor_btn.onTouchEnd = () => this.openHonorsWindow();
    // On the page of the week, the emblem shows a grade, so a tap opens the rules about grades. On
    // the other pages, the best places of the list win titles, so a tap shows the titles.
    parts.star.onTouchEnd = () =>
      this.kind === 'week'
        ? Entry.require(TabRankRuleViewController).showView()
        : this.openHonorsWindow();
    this.scope.add(leagueDataChanged, () => {
      if (!this.isActive()) return;
      this.ranking.redrawRows();
      this.openPickerIfRegionMissing();
      this.updateHeaderAndControls();
      this.ranking.retryIfFailed();
      if (League.instance.HasUnclaimed) void this.showResultsAndExplainLeague();
    });
    this.scope.add(popupHooks.holdsScreen, () => this.isShowingResults && this.isActive());
    this.eachSecond(() => {
      if (!this.isActive()) return;
      this.header.updateCountdown();
      this.refreshIfOutdated();
    });
  }

  /** Called when the player opens the page, and when a board that covered it closes. */
  protected override onActive(): void {
    reportOpenRankList();
    this.header.playEntrance();
    this.showsLastWeek = isWeekSettling();
    this.age.markLoaded(this.listsVersion);
    this.header.updateCountdown();
    this.parts.today_tab_bg.selectedIndex = 0;
    this.showList('week');
    void this.fetchAndShowOwnResults();
    void this.offerToShareProfile();
  }

  protected override onInactive(): void {
    this.ranking.clear();
    this.lists.clear();
    this.hasReportedPeak = false;
    cancelProfileRequest();
  }

  /**
   * Shows the button with which players share their profile. The list becomes shorter meanwhile, so
   * that the button doesn't cover a row.
   */
  private async offerToShareProfile(): Promise<void> {
    const list = this.parts.ranking.component(Widget);
    const isOffered = hasUnsharedProfile();
    list.bottom = isOffered ? LIST_END + BUTTON_STRIP : LIST_END;
    if (!isOffered) return;
    const isNamed = await promptToShareProfile(this.parts.profile_btn);
    if (!this.isActive()) return;
    tween(list).to(0.15, { bottom: LIST_END }).start();
    if (isNamed) this.reload();
  }

  private openHonorsWindow(): void {
    const honors = Entry.require(TabRankHonorViewController);
    if (honors.isViewVisible) return;
    void honors.ask({});
    // Asks for the titles again, because the server may have been unreachable when the page opened.
    void this.refreshHonors(honors);
  }

  /**
   * Reports a failed request, because titles that the server hasn't sent look as if the player
   * hadn't won them.
   */
  private async refreshHonors(window: TabRankHonorViewController): Promise<void> {
    const isHeard = await League.instance.requestHonor();
    if (!isHeard && window.isViewVisible) tip('UI_internet_error');
  }

  /**
   * Asks the server for the player's grade, results and titles, and then shows what is new since
   * the last visit.
   */
  private fetchAndShowOwnResults(): Promise<void> {
    const league = League.instance;
    const asked = Promise.all([league.requestRegionInfo(), league.requestHonor()]);
    return this.showResultsAndExplainLeague(league.HasUnclaimed ? undefined : asked);
  }

  /**
   * Waits for `pendingRequest`. Then shows unclaimed rewards and new titles, and explains the
   * league to players who see it for the first time. If the server replies only later, for example
   * to a phone that was offline, `leagueDataChanged` calls this again.
   */
  private async showResultsAndExplainLeague(pendingRequest?: Promise<unknown>): Promise<void> {
    if (this.isShowingResults) return;
    this.isShowingResults = true;
    try {
      await pendingRequest;
      await showRewardPipeLine(this.node);
      await startLeagueIntroOnce(this.node);
    } finally {
      this.isShowingResults = false;
    }
  }

  /**
   * When this value changes, the lists must be loaded again. The season is part of it, because each
   * season has its own lists, and the game learns of a new season only a moment after it has begun.
   */
  private get listsVersion(): string {
    return `${League.instance.activity?.id} ${isWeekSettling()}`;
  }

  private refreshIfOutdated(): void {
    // The server has no lists of a season that is over, so this waits until the game learns of the
    // next season, a moment later.
    if (League.instance.activity?.isOnline() === false) return;
    if (!this.age.consumeReloadDue(this.listsVersion)) return;
    this.showsLastWeek = isWeekSettling();
    this.reload();
    void this.fetchAndShowOwnResults();
  }

  // ---- lists ----

  private openTab(kind: ListKind): void {
    if (kind === 'peak') reportOpenPeakRank();
    if (kind === 'province') reportOpenRegionRank();
    this.showList(kind);
  }

  private reload(): void {
    this.lists.clear();
    if (this.isActive()) this.showList(this.kind);
  }

  private listOf(kind: ListKind, isPast: boolean): LeagueList {
    const key = `${kind}/${isPast}`;
    const list = this.lists.get(key) ?? new LeagueList(kind, isPast);
    this.lists.set(key, list);
    return list;
  }

  private get selectedList(): LeagueList {
    return this.listOf(this.kind, this.kind === 'week' && this.showsLastWeek);
  }

  private get isRegional(): boolean {
    return this.kind === 'province' || this.kind === 'city';
  }

  private showList(kind: ListKind): void {
    this.kind = kind;
    this.isPicking = false;
    // If the list is already loaded, it appears at once. It would show through the region picker if
    // the picker faded slowly.
    fade(this.parts.selectRegionPanel, false, this.selectedList.data ? 0 : undefined);
    fade(this.parts.ranking, true);
    const { selectedList } = this;
    const league = League.instance;
    this.ranking.showRanking({
      pages: selectedList,
      // The list needs the player's grade for its zones and prizes, and the player's region if it
      // is a regional list. So these are loaded before the list.
      requestNextPage: async () =>
        (league.CurStage > 0 || (await league.requestRegionInfo())) &&
        selectedList.requestNextPage(),
      lookOf: (rank, isSelf) => ({
        ...titleAndBadgeOf(this.parts.badges, rank, isSelf),
        ...(kind === 'week' && { ...prizeAndDividerFor(league.shownGrade, rank), badge: null }),
      }),
      onShown: ({ selfRank }) => {
        if (kind === 'week') this.strip.showPlace(league.shownGrade, selfRank);
        if (kind !== 'peak' || this.hasReportedPeak) return;
        this.hasReportedPeak = true;
        reportAllStars(selfRank);
      },
    });
    this.openPickerIfRegionMissing();
    this.updateHeaderAndControls();
  }

  /** Updates everything around the list: the header, the strip, the buttons and the notes. */
  private updateHeaderAndControls(): void {
    const { parts, kind, isRegional } = this;
    const { shownGrade: grade, ProvinceId, CityId } = League.instance;
    fade(parts.stageContent, kind === 'week' && grade > 0);
    fade(parts.list_bar, kind !== 'week' && !this.isPicking);
    fade(parts.peak_note, kind === 'peak');
    for (const { node } of [parts.region_switch, parts.change_region_btn])
      fade(node, isRegional && ProvinceId > 0);

    const stars = PlayerManager.instance.userData.playerData.totalBornStar;
    if (kind === 'week') {
      const name = grade > 0 ? gradeName(grade) : text('league_title');
      const note = text(this.showsLastWeek ? 'league_last_week' : 'league_week_note');
      this.header.showEmblemAndName(grade > 0 ? `grade/${grade}` : 'league', name, note);
      if (grade > 0) this.strip.showPlace(grade, this.selectedList.data?.selfRank ?? 0);
    } else {
      const emblem = isRegional ? 'region' : 'peak';
      this.header.showEmblemAndName(
        emblem,
        text(`league_tab_${emblem}`),
        text('league_all_stars', stars),
      );
    }
    if (isRegional) this.showRegionSwitch([provinceName(ProvinceId), CityId && cityName(CityId)]);
  }

  // ---- regions ----

  private showRegionSwitch(names: readonly (string | 0)[]): void {
    const { region_switch } = this.parts;
    region_switch.selectedIndex = this.kind === 'city' ? 1 : 0;
    for (const [index, { node }] of region_switch.toggles.entries()) {
      node.active = Boolean(names[index]);
      for (const label of node.getComponentsInChildren(Label)) label.string = names[index] || '';
    }
  }

  private openPickerIfRegionMissing(): void {
    const { CurStage, ProvinceId } = League.instance;
    const isMissing = this.isRegional && CurStage > 0 && ProvinceId === 0;
    if (isMissing && !this.isPicking) this.openRegionPicker();
  }

  private openRegionPicker(): void {
    this.isPicking = true;
    this.ranking.hideAtOnce();
    this.picker.open();
    fade(this.parts.list_bar, false, 0);
  }

  private tryOpenRegionPicker(): void {
    if (canChangeRegion(secondsIntoWeek())) this.openRegionPicker();
    else tip('monday_change_region');
  }

  /** Sends the chosen region to the server, and then shows the list of its province. */
  private async confirmRegion(chosenProvinceId: number, chosenCityId: number): Promise<void> {
    // Monday may have ended while the player was choosing, and regions can be changed only on
    // Mondays.
    if (League.instance.ProvinceId > 0 && !canChangeRegion(secondsIntoWeek())) {
      tip('monday_change_region');
      return this.showList('province');
    }
    const isTaken = await withWaitingScreen(
      League.instance.requestChangeRegionInfo(chosenProvinceId, chosenCityId),
    );
    if (!isTaken) return tip('UI_internet_error');
    for (const kind of regionLists) this.lists.delete(`${kind}/false`);
    if (this.isActive()) this.showList('province');
  }

  private async openLastWeekWindow(): Promise<void> {
    if (this.isRegional && League.instance.ProvinceId === 0) return tip('please_select_region');
    const list = this.listOf(this.kind, true);
    if (!list.isFullyLoaded && !(await withWaitingScreen(list.requestNextPage()))) {
      return tip('UI_internet_error');
    }
    if (!list.data?.rankList.length) return tip('no_last_region');
    if (this.isActive()) Entry.require(TabPastRankViewController).showView(list);
  }
}
