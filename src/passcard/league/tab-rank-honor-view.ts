/*
 * Draws one card for each kind of title and lets the player put a title on or take it off. The
 * cards are filled by `refresh`, which runs at each opening and whenever the league's data changes
 * while the window is open. It combines the titles passed in as just won with those that `League`
 * holds. A tap on a button only sends a request, and the cards change when `leagueDataChanged` is
 * called.
 */
import { AudioPath } from '../../core/audio-path';
import { i18nLabel } from '../../core/i18n-label';
import { tip } from '../../core/tips-manager';
import { fade, Label, Node, registered, uiSound } from '../../engine';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { pbMsg } from '../../protocol/messages';
import { BaseView, PLButton, pulseOnce } from '../../ui';
import { throwConfetti } from '../../ui/reward/celebration';
import { League } from './league';
import { leagueDataChanged } from './ports';
import { getTitleName } from './regions';
import type { TabRankHonorViewController } from './side-windows';

const { RANK_TITLE_PEAK, RANK_TITLE_REGION_PROVINCE, RANK_TITLE_REGION_CITY } = pbMsg.EnRankTitle;

/** The kinds of titles, in the order of their cards from the top. */
const kinds = [RANK_TITLE_PEAK, RANK_TITLE_REGION_PROVINCE, RANK_TITLE_REGION_CITY];

export interface HonorOptions {
  /** Titles that the player has just won. */
  readonly won?: readonly pbMsg.TitleInfo[];
}

/**
 * Shows the three kinds of titles. The player can wear a title that was won; for the others, the
 * window explains how to win them.
 */
@registered('TabRankHonorView')
export class TabRankHonorView extends BaseView<HonorOptions> {
  declare viewController: TabRankHonorViewController;
  private readonly parts = this.needs({
    title: i18nLabel,
    honors: Node,
    confetti: Node,
    ok_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-tabrank/main/prefab';
  }

  /**
   * Answers true, which `showRewardPipeLine` needs before it reports the new titles as seen.
   */
  override close(): void {
    this.viewController.closeWithAnswer(true);
  }

  protected override onInit(): void {
    this.parts.ok_btn.onTouchEnd = () => this.close();
    for (const card of this.parts.honors.children) {
      const open = card.child('open');
      open.component(PLButton).onTouchEnd = () => pulseOnce(open.child('note'));
    }
    // A closed window can skip the change, because `onOpen` draws the cards anew.
    this.scope.add(leagueDataChanged, () => this.isActive() && this.refresh());
  }

  protected override onOpen({ won }: HonorOptions): void {
    // The presence of `won` decides, not its length. The honor button of the page passes `{}` and
    // so gets the plain title and no celebration.
    this.parts.title.string = won ? 'league_honors_won' : 'league_honors';
    this.refresh();
    if (!won) return;
    uiSound.play(AudioPath.SFX_LEVELUP);
    throwConfetti(this.parts.confetti);
  }

  private refresh(): void {
    const { ProvinceId, CityId } = League.instance;
    // Province 0 means that no region is chosen yet, so a city is still possible. Province 330000
    // with city 330100 gives true, and province 110000 with city 0 gives false.
    const hasCities = ProvinceId === 0 || CityId > 0;
    // Cards and `kinds` are matched by position alone, so the children of `honors` in the prefab
    // must keep the same order.
    for (const [index, card] of this.parts.honors.children.entries()) {
      const isOfKind = ({ title }: pbMsg.TitleInfo) => title === kinds[index];
      const held = League.instance.rankTitles.find(isOfKind);
      // If several titles of a kind were won, the last one in the list is shown.
      const title = this.param.won?.findLast(isOfKind) ?? held;
      // In a province without cities, nobody can win the title of a city, so its card is hidden.
      card.active = Boolean(title) || kinds[index] !== RANK_TITLE_REGION_CITY || hasCities;
      const part = (name: string) => card.child(name);
      fade(part('won'), Boolean(title));
      fade(part('open'), !title);
      part('won/name').component(Label).string = title ? getTitleName(title) : '';
      // The buttons depend on the held title alone. One with `rankTitleId` 7 that isn't worn shows
      // `wear_btn`, which sends 7. Once it is worn, `take_off_btn` shows instead and sends 0,
      // which stands for no title. If `held` is undefined, both comparisons are false and neither
      // button shows.
      for (const [name, isShown, id] of [
        ['won/wear_btn', held?.isSelect === false, held?.rankTitleId ?? 0],
        ['won/take_off_btn', held?.isSelect === true, 0],
      ] as const) {
        fade(part(name), isShown);
        // Assigned again at each refresh, so that a tap sends the id of the title that is now on
        // the card.
        part(name).component(PLButton).onTouchEnd = () => void this.wearTitle(id);
      }
    }
  }

  private async wearTitle(rankTitleId: number): Promise<void> {
    const isWorn = await withWaitingScreen(League.instance.requestChangeHonor(rankTitleId));
    if (!isWorn) tip('UI_internet_error');
  }
}
