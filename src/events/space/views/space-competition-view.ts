import { BoardType } from '../../../board/model/game-board-define';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import { tip } from '../../../core/tips-manager';
import { fade, Label, Node, type Rect, registered, tween, uiSound } from '../../../engine';
import { rewardsOfProps } from '../../../player/reward-tables';
import { withWaitingScreen } from '../../../player/with-waiting-screen';
import { GiftBoxGoods } from '../../../store/gift-packs/gift-box-goods';
import { PLButton, playSoundIfOnlyWindow, pulseOnce } from '../../../ui';
import { throwConfetti } from '../../../ui/reward/celebration';
import { Winnings } from '../../../ui/reward/winnings';
import { RowViews } from '../../../ui/row-views';
import { RaceView } from '../../common/match/race-view';
import { playerAsRacer } from '../../common/match/racer-face';
import { SpaceStatus } from '../space-define';
import { SpaceTravelController } from '../space-travel-controller';
import { SpaceTravelRuleViewController } from '../space-windows';
import { SpaceTrack } from './space-track';

/**
 * The `x` position of the action button if the stage has gifts, which are shown beside it. Without
 * gifts, the button is in the middle.
 */
const BESIDE_GIFTS = 140;
/** Seconds in which the old stage fades out, and in which the next one then fades in. */
const TURN = 0.15;

type Step = 'join' | 'search' | 'race' | 'claim' | 'next';

/**
 * Shows the current stage of the race with its gifts, and one button for the player's next step.
 */
@registered('SpaceCompetitionView')
export class SpaceCompetitionView extends RaceView {
  protected override readonly boards = [BoardType.MAIN, BoardType.CUP, BoardType.CHEF];
  private readonly parts = this.needs({
    planets: Node,
    stage_name: Label,
    target_label: Label,
    track: Node,
    searching: Node,
    invitation: PLButton,
    prizes: Node,
    stage_gifts: Node,
    stage_goods: Node,
    stage_taken: Node,
    action: Node,
    hint: Label,
    confetti: Node,
    rule_btn: PLButton,
    join_btn: PLButton,
    race_btn: PLButton,
    claim_btn: PLButton,
    next_btn: PLButton,
  });
  private readonly track = this.addChildView(new SpaceTrack());
  private readonly goods = new RowViews(this, () => new GiftBoxGoods());
  /** Whether the old stage is still fading out before the next one appears. */
  private isChangingStage = false;

  get joinButtonRect(): Rect | undefined {
    const { node } = this.parts.join_btn;
    return this.isActive() && node.active ? node.worldBounds : undefined;
  }

  private get space(): SpaceTravelController {
    return SpaceTravelController.instance;
  }

  private get step(): Step {
    const { space } = this;
    if (this.isJoining) return 'search';
    if (space.hasNotQueued) return 'join';
    if (space.spaceStatus === SpaceStatus.MATCHING) return 'search';
    if (!space.isComplete) return 'race';
    return space.hasRewardReceive() ? 'claim' : 'next';
  }

  protected override onInit(): void {
    super.onInit();
    const { parts, space } = this;
    this.track.bindNode(parts.track);
    this.track.onArrival = () => this.showHintAndCelebratePrize();
    this.track.onOwnShipTap = () => this.pressButtonOrBounceHint();
    this.showSearchIn(parts.searching, () => space.requestSearchFiveGroup());
    parts.rule_btn.onTouchEnd = () => Entry.require(SpaceTravelRuleViewController).showView();
    parts.race_btn.onTouchEnd = () => this.goToBoard();
    for (const button of [parts.join_btn, parts.next_btn, parts.invitation]) {
      button.onTouchEnd = () => this.joinNextStage();
    }
    parts.claim_btn.onTouchEnd = () => this.runUnlessBusy(() => this.claimGifts());
    this.addEventListener(EventName.SPACE_TRAVEL_STATUS_UPDATE, this.redrawAndFetchStandings);
    this.addEventListener(EventName.SPACE_GROUP_CHANGE, () => this.isActive() && this.draw());
  }

  protected override onOpen(): void {
    super.onOpen();
    this.draw();
    this.fetchStandings();
  }

  protected override onOpenAnimationComplete(): void {
    if (this.step === 'join') this.startLesson('SpaceCompetitionChecker');
    if (!this.track.isOwnShipFlying) this.showHintAndCelebratePrize();
  }

  private showHintAndCelebratePrize(): void {
    this.showStepHint();
    if (this.step !== 'claim') return;
    throwConfetti(this.parts.confetti);
    playSoundIfOnlyWindow(AudioPath.REWARD_SHOW);
  }

  private redrawAndFetchStandings(): void {
    if (this.space.spaceStatus === SpaceStatus.FIGHTING) uiSound.play(AudioPath.SHIP_DOWN);
    this.draw();
    this.fetchStandings();
  }

  protected fetchStandings(): void {
    if (this.space.spaceStatus === SpaceStatus.FIGHTING) void this.space.requestCompetitionData();
  }

  protected override async runUnlessBusy(work: () => Promise<void>): Promise<void> {
    await super.runUnlessBusy(work);
    if (this.isActive()) this.draw();
  }

  private joinNextStage(): void {
    if (this.isChangingStage || this.space.checkGameOverTenMinit()) return;
    if (this.space.isComplete) void this.showNextStage();
    void this.joinUnlessBusy(() => this.space.gotoNextStage());
  }

  /**
   * Handles a tap on the ship. At the start and at the target, it works like the button below.
   * During the flight, the hint bounces, because it says how to fly on.
   */
  private pressButtonOrBounceHint(): void {
    const { step, parts } = this;
    if (step === 'race' || step === 'search') pulseOnce(parts.hint.node);
    else parts[`${step}_btn`].onTouchEnd?.();
  }

  /** The window keeps showing the old stage until it has faded out. */
  private async showNextStage(): Promise<void> {
    const { planets, track, prizes, stage_gifts } = this.parts;
    const fadeTo = (opacity: number) =>
      [planets, track, prizes, stage_gifts].map((node) =>
        tween(node).to(TURN, { opacity }).start(),
      );
    this.isChangingStage = true;
    await Promise.all(fadeTo(0).map(({ done }) => done));
    this.isChangingStage = false;
    if (!this.isActive()) return;
    this.draw();
    fadeTo(255);
  }

  /**
   * Claims the stage's own gifts first, because they need no network. If the server doesn't reply,
   * only the gift for the player's place has to wait.
   */
  private async claimGifts(): Promise<void> {
    uiSound.play(AudioPath.ITEM_FLY);
    const won = new Winnings();
    won.hideUntilShown(this.space.claimStageGifts());
    const rankGift = await withWaitingScreen(this.space.requestGetRankReward());
    if (rankGift) won.hideUntilShown(rankGift);
    else tip('UI_internet_error');
    void won.show();
  }

  protected draw(): void {
    const { parts, space, step } = this;
    const { stageRow, currentScore, userSpaceTravelData: data } = space;
    if (!stageRow || this.isChangingStage) return;
    for (const planet of parts.planets.children) planet.active = planet.name === stageRow.image;
    parts.stage_name.string = i18nManager.getLabel('space_stage', [
      data.biStage,
      i18nManager.getLabel(`space_${stageRow.image}`),
    ]);
    parts.target_label.string = String(stageRow.target);
    fade(parts.invitation.node, step === 'join');
    fade(parts.searching, step === 'search');
    for (const name of ['join', 'race', 'claim', 'next'] as const) {
      // During the search, the "race" button is shown, because the player can already return to the
      // board. Merges don't score until the group is complete.
      fade(parts[`${name}_btn`].node, name === (step === 'search' ? 'race' : step));
    }
    this.drawRankGifts(stageRow.rankGift);
    this.drawCurrentStageGifts();

    const { members } = space.group;
    const alone = Object.assign(playerAsRacer(), { value: currentScore });
    this.track.flyTo(
      members.length > 0 ? members : [alone],
      stageRow.target,
      space.group.getLastScores(),
    );
    // The hint reveals the player's place, so it appears only after the ship has arrived.
    if (step === 'claim' && this.track.isArriving) fade(parts.hint.node, false);
    else this.showStepHint();
    if (members.length > 0) space.group.saveLastData();
  }

  private showStepHint(): void {
    const { parts, space, step } = this;
    const left = (space.stageRow?.target ?? 0) - space.currentScore;
    const value = step === 'race' ? left : space.rank + 1;
    // The final stage has gifts only for the first places, so it needs another hint.
    const isAboutPlaces = step === 'join' || (step === 'race' && space.areGiftPlacesTaken);
    const suffix = isAboutPlaces && space.stageGifts.length === 0 ? '_last' : '';
    const key = `space_hint_${step}${suffix}`;
    parts.hint.string = i18nManager.getLabel(key, [value]);
    fade(parts.hint.node, true);
  }

  private drawRankGifts(rankGifts: readonly string[]): void {
    const { parts, space } = this;
    for (const [place, card] of parts.prizes.children.entries()) {
      const isOwn = place === space.shownRank;
      this.goods
        .viewFor(card.child('goods_layer'))
        .showGoods(rewardsOfProps(rankGifts[place] ?? ''));
      fade(card.child('own'), isOwn);
      fade(card.child('taken'), isOwn && space.userSpaceTravelData.rankGift);
    }
  }

  private drawCurrentStageGifts(): void {
    const { parts, space } = this;
    const { stageGifts } = space;
    const hasGifts = stageGifts.length > 0;
    parts.stage_gifts.active = hasGifts;
    const x = hasGifts ? BESIDE_GIFTS : 0;
    if (parts.action.wasVisibleLastFrame) tween(parts.action).to(TURN, { x }).start();
    else parts.action.x = x;
    fade(parts.stage_taken, space.isComplete && !space.hasStageReward());
    this.goods.viewFor(parts.stage_goods.children[0] as Node).showGoods(stageGifts);
  }
}
