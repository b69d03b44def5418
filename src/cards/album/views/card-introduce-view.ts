/*
 * Explains the main album or a running season, or shows the totals of a season that has ended.
 * Opening decides which of these applies and stores whether the season is over; that stored answer
 * then controls the layout, the buttons and what closing does. Events refresh the totals, or close
 * the window when the season ends under it. Closing a result settles the season and lets the
 * rewards fly from the window.
 */
import { EventName } from '../../../core/event-name';
import { i18nLabel } from '../../../core/i18n-label';
import { Label, Node, registered, tween } from '../../../engine';
import { FunctionsUtils } from '../../../player/functions-utils';
import { BaseView, PLButton } from '../../../ui';
import { popUpAndPulseTween } from '../../../ui/reward/celebration';
import { CardController } from '../../model/card-controller';
import { CardGroupSelectType } from '../../model/card-define';
import type { CardIntroduceViewController } from '../album-windows';

export interface Album {
  readonly type: CardGroupSelectType;
  /**
   * The main album never counts as ended, whatever this contains.
   */
  readonly matchId: string;
}

/** Seconds between the lines of a season's result. */
const LINE_SECONDS = 0.5;

/**
 * Introduces an album. For a past season, it shows the result, and settles the season when the
 * window closes.
 */
@registered('CardIntroduceView')
export class CardIntroduceView extends BaseView<Album> {
  declare viewController: CardIntroduceViewController;

  private readonly parts = this.needs({
    title: i18nLabel,
    fans: Node,
    main_box_prompt_container: Node,
    match_box_prompt_container: Node,
    match_over_prompt_container: Node,
    card_count: Label,
    group_count: Label,
    reward_count: Label,
    collect_btn: PLButton,
    stay_btn: PLButton,
    reward_btn: PLButton,
  });
  /**
   * Whether the window opened with a result. It isn't updated while the window is open: if a
   * season ends during its introduction, this stays false, so closing doesn't settle a season
   * whose result the player hasn't seen yet.
   */
  private isOver = false;

  override viewPrefabDirectory(): string {
    return 'remote/-card/introduce';
  }

  protected override onInit(): void {
    const { collect_btn, stay_btn, reward_btn } = this.parts;
    for (const button of [stay_btn, reward_btn]) button.onTouchEnd = () => this.close();
    // Unlike the other two buttons, this one closes through the controller, which receives the
    // answer that the player leaves.
    collect_btn.onTouchEnd = () => this.viewController.closeWithAnswer('leaves');
    // If the season ends while it is being introduced, this window closes, and then opens again
    // with the season's result.
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => {
      // Without the check of `isOver`, a window that already shows the result would close at the
      // next status change.
      if (this.isActive() && this.hasSeasonEnded && !this.isOver) this.close();
    });
    // Cards that were bought at the last moment can still arrive, and count towards the result.
    this.addEventListener(
      EventName.CARD_VIEW_UPDATE,
      () => this.isActive() && this.showSeasonTotals(),
    );
  }

  protected override onOpen({ type, matchId }: Album): void {
    const { parts } = this;
    const cards = CardController.instance;
    const isMain = type === CardGroupSelectType.MAIN;
    const season = isMain ? undefined : cards.getMatchData(matchId);
    this.isOver = this.hasSeasonEnded;
    parts.title.string = season?.name ?? 'album_main';
    // Only the fan named after the season's id is shown. The main album, and a season without
    // data, use `fan_main`.
    for (const fan of parts.fans.children)
      fan.active = fan.name === `fan_${season?.matchId ?? 'main'}`;
    // One of the three prompts is visible at a time: main album, running season or ended season.
    // The reward button belongs to the last one, and the other two buttons to the first two.
    parts.main_box_prompt_container.active = isMain;
    parts.match_box_prompt_container.active = !isMain && !this.isOver;
    parts.match_over_prompt_container.active = parts.reward_btn.node.active = this.isOver;
    parts.collect_btn.node.active = parts.stay_btn.node.active = !this.isOver;
    if (!this.isOver) return;

    this.showSeasonTotals();
    const lines = parts.match_over_prompt_container.children;
    // Each line starts to fade in when the previous one has finished. With 3 lines they start at
    // 0, 0.5 and 1 s, and the button follows at 1.5 s.
    for (const [index, line] of lines.entries()) {
      line.opacity = 0;
      tween(line)
        .delay(index * LINE_SECONDS)
        .to(LINE_SECONDS, { opacity: 255 }, { easing: 'sineOut' })
        .start();
    }
    popUpAndPulseTween(parts.reward_btn.node, lines.length * LINE_SECONDS).start();
  }

  /**
   * Reads the totals afresh at each call, so it can be repeated when cards arrive. Each total is 0
   * if the season has no data.
   */
  private showSeasonTotals(): void {
    const { card_count, group_count, reward_count } = this.parts;
    const season = CardController.instance.getMatchData(this.param.matchId);
    card_count.string = String(season?.getCollectedCardCount() ?? 0);
    group_count.string = String(season?.collectedGroupCount() ?? 0);
    reward_count.string = String(season?.countRedundantCardSalePrice() ?? 0);
  }

  /**
   * A season counts as ended if no card activity is valid, or if the current one has another id.
   * An old season is therefore over even while a new one is running.
   */
  private get hasSeasonEnded(): boolean {
    const { cardActivityValid, curMatchId } = CardController.instance;
    const { type, matchId } = this.param;
    const isSeason = type !== CardGroupSelectType.MAIN;
    return isSeason && !(cardActivityValid && matchId === curMatchId);
  }

  /**
   * Settling happens here and not on the button, so it doesn't depend on how the window with the
   * result is closed.
   */
  protected override onClose(): void {
    if (!this.isOver) return;
    const from = this.node.worldPosition;
    for (const reward of CardController.instance.settleSeason(this.param.matchId)) {
      FunctionsUtils.playGetRewardAnimation(reward, from);
    }
  }
}
