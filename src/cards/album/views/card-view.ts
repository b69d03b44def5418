import { ButtonConfig } from '../../../activities/entrances/button-config';
import { BtnListType, ButtonList } from '../../../activities/entrances/button-list';
import { EntranceResourceLoader } from '../../../activities/entrances/entrance-resource-loader';
import { retryLoadWhileWanted } from '../../../core/assets/load-while-wanted';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { i18nLabel } from '../../../core/i18n-label';
import { TickManager } from '../../../core/tick-manager';
import { fade, Label, Node, registered, ToggleGroup } from '../../../engine';
import { BaseView, PLButton, RedDotManager, RedDotType } from '../../../ui';
import { CardController } from '../../model/card-controller';
import type { CardData } from '../../model/card-data';
import { CardGroupSelectType } from '../../model/card-define';
import { CardIntroduceViewController } from '../album-windows';
import type { CardViewController } from '../card-view-controller';
import { AlbumRecords } from './album-records';
import { GroupList } from './group-list';
import type { GroupTile } from './group-tile';
import { PassStrip } from './pass-strip';

/** How many buttons fit on each side of the header, on any screen. */
const MAX_BUTTONS = 4;

const { MATCH, MAIN } = CardGroupSelectType;
const cards = () => CardController.instance;
const playedSeason = () => (cards().cardActivityValid ? cards().curMatchData : undefined);
const groupsOf = (album: CardGroupSelectType) =>
  album === MAIN ? cards().getMainGroupDatas() : (playedSeason()?.groupDatas ?? []);

/**
 * Seconds that the page takes to slide in. No guide or window may open over the page before that.
 */
const ARRIVAL_SECONDS = 0.4;

/**
 * The page with the two albums: the groups of the season and those of the main album. The buttons
 * of the card collection are at both sides.
 */
@registered('CardView')
export class CardView extends BaseView {
  declare viewController: CardViewController;

  private readonly parts = this.needs({
    header: Node,
    select_group: ToggleGroup,
    match_select: Node,
    main_select: Node,
    match_reddot: Node,
    main_reddot: Node,
    left_record_btn: PLButton,
    center_record_btn: PLButton,
    introduce_btn: PLButton,
    time_container: Node,
    countdown_label: Label,
    match_over_prompt: Node,
    progress_container: Node,
    left_buttons: Node,
    right_buttons: Node,
  });
  private readonly list = this.addChildView(new GroupList());
  private readonly records = this.addChildView(new AlbumRecords());
  private readonly pass = this.addChildView(new PassStrip());
  private leftButtons: ButtonList | null = null;
  private selectIndex: CardGroupSelectType = MAIN;
  /** The run of the season that the page shows; empty if there is none. */
  private seasonRun = '';
  /** Counts the arrivals at the page, so that only the latest one leads to a guide or pop-ups. */
  private visit = 0;

  override viewPrefabDirectory(): string {
    return 'remote/-card/cardmain';
  }

  get mainTab(): Node {
    return this.parts.main_select;
  }

  tileOf(groupId: string): GroupTile | undefined {
    return this.list.tileOf(groupId);
  }

  revealGroupOf(card: CardData): void {
    this.switchToAlbum(card.isMainCard() ? MAIN : MATCH);
    this.list.finishFlip();
    this.list.scrollToGroup(card.groupId);
  }

  /** Whether the buttons have been loaded. Guides start at these buttons. */
  get hasLoadedButtons(): boolean {
    return this.leftButtons !== null;
  }

  revealButton(buttonId: number): Node | undefined {
    return this.leftButtons?.revealButton(buttonId) ?? undefined;
  }

  switchToAlbum(album: CardGroupSelectType): void {
    if (album === this.selectIndex) return;
    this.selectIndex = album;
    this.updateHeader(true);
    this.list.flipToNewGroups(() => this.unlockAndShowGroups());
  }

  protected override onInit(): void {
    const { parts } = this;
    this.list.bindNode(this.node);
    this.records.bindNode(parts.header);
    this.pass.bindNode(parts.progress_container);
    parts.select_group.onSelect = (index) => this.switchToAlbum(index);
    parts.left_record_btn.onTouchEnd = () =>
      this.switchToAlbum(this.selectIndex === MAIN ? MATCH : MAIN);
    parts.introduce_btn.onTouchEnd = parts.center_record_btn.onTouchEnd = () => {
      const album = { type: this.selectIndex, matchId: cards().curMatchId };
      void Entry.require(CardIntroduceViewController).introduceAlbum(album);
    };
    this.eachSecond(() => this.isActive() && this.updateCountdown());
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, (activity) => {
      if (this.isActive() && activity?.type === cards().activityType) this.showSeasonChange(true);
    });
    // Guides begin at these buttons, so a guide may be due as soon as the buttons are there.
    void this.addButtons().then(() => this.isValid() && this.scheduleGuideOrPopups());
  }

  protected override onOpen(): void {
    this.openSeasonOrMainAlbum();
    this.scheduleGuideOrPopups();
  }

  /** Also called when a window that covered the page has closed. */
  protected override onActive(): void {
    this.showSeasonChange();
  }

  private async addButtons(): Promise<void> {
    const isWanted = () => this.isValid();
    const loader = await retryLoadWhileWanted(
      "The album's buttons",
      EntranceResourceLoader.load,
      isWanted,
    );
    if (!loader) return;
    const { left_buttons, right_buttons } = this.parts;
    this.leftButtons = this.addChildView(
      new ButtonList(loader, BtnListType.LEFT, ButtonConfig.CardLeft, left_buttons, MAX_BUTTONS),
    );
    this.addChildView(
      new ButtonList(loader, BtnListType.RIGHT, ButtonConfig.CardRight, right_buttons, MAX_BUTTONS),
    );
  }

  /**
   * Updates the page if a season has begun or ended. A player in the main album stays there, because
   * its cards are the same as before.
   */
  private showSeasonChange(isPlayerWatching = false): void {
    const run = playedSeason()?.activityId ?? '';
    const hasChanged = run !== this.seasonRun;
    if (hasChanged && this.selectIndex === MATCH) this.openSeasonOrMainAlbum(isPlayerWatching);
    else this.updateHeader(false);
    this.seasonRun = run;
    if (hasChanged) this.scheduleGuideOrPopups();
  }

  /**
   * `isPlayerWatching` is true if the season ends while the player is looking at its cards. The
   * change is then animated.
   */
  private openSeasonOrMainAlbum(isPlayerWatching = false): void {
    const { selectIndex: last } = this;
    this.seasonRun = playedSeason()?.activityId ?? '';
    this.selectIndex = this.seasonRun ? MATCH : MAIN;
    this.updateHeader(isPlayerWatching && last !== this.selectIndex);
    if (isPlayerWatching) this.list.flipToNewGroups(() => this.unlockAndShowGroups());
    else this.unlockAndShowGroups();
    RedDotManager.sendRedDotRefresh([RedDotType.MarketView]);
  }

  /**
   * Schedules a guide or pop-ups once the page has slid in, unless the player has left it by then.
   */
  private scheduleGuideOrPopups(): void {
    const visit = ++this.visit;
    this.delayCall(ARRIVAL_SECONDS, () => {
      if (visit === this.visit && this.isActive()) void this.viewController.scheduleGuideOrPopups();
    });
  }

  private updateHeader(isAlbumSwitch: boolean): void {
    const { parts, selectIndex } = this;
    const season = playedSeason();
    parts.select_group.selectedIndex = selectIndex;
    parts.match_select.active = parts.left_record_btn.interactable = !!season;
    for (const face of parts.match_select.children) {
      (face.getComponentInChildren(i18nLabel) as i18nLabel).string = season?.name ?? '';
    }
    fade(parts.match_reddot, !!season && selectIndex === MAIN);
    fade(parts.main_reddot, selectIndex === MATCH);
    fade(parts.time_container, selectIndex === MATCH);
    this.updateCountdown();
    this.pass.refresh();
    parts.match_over_prompt.active = !season && !parts.progress_container.active;
    const covers = [MATCH, MAIN].map((album) => groupsOf(album)[0]?.id);
    this.records.showAlbum(selectIndex, covers, isAlbumSwitch);
  }

  private unlockAndShowGroups(): void {
    if (this.selectIndex === MAIN) cards().unlockGroupsOfReachedRooms();
    this.list.showGroups(cards().sortGroupDatas(groupsOf(this.selectIndex)));
  }

  private updateCountdown(): void {
    const left = cards().cardActivity?.intervalToClose() ?? 0;
    this.parts.countdown_label.string = TickManager.formatActivityButtonTime(left);
  }
}
