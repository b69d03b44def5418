import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import { tip } from '../../../core/tips-manager';
import { TweenUtils } from '../../../core/tween-utils';
import {
  fade,
  fadeInNewContent,
  Label,
  Node,
  registered,
  type Tween,
  tween,
  uiSound,
} from '../../../engine';
import { isLessonRunning } from '../../../guide/guide-gates';
import { pbMsg } from '../../../protocol/messages';
import { GiftBoxGoods } from '../../../store/gift-packs/gift-box-goods';
import { PLButton, playSoundIfOnlyWindow, pulseOnce } from '../../../ui';
import { throwConfetti, turnLightTween } from '../../../ui/reward/celebration';
import { vibration } from '../../../ui/settings/vibration';
import { StatusBarViewController } from '../../../ui/status/status-bar-view-controller';
import { RaceView } from '../../common/match/race-view';
import { FireflyData } from '../firefly-data';
import { FireflyMatchController } from '../firefly-match-controller';
import { type FireflyMatchViewController, FireflyRuleViewController } from '../firefly-windows';
import { rewardsOf } from '../match-data';
import { TeamTrail } from './team-trail';

const { CODE_GOT_REWARD, CODE_INVALID_REWARD } = pbMsg.EnCode;

/**
 * Seconds before the teams begin to fly (PAUSE), and for which the open chests (TREASURE) or a lost
 * race (DEFEAT) are shown.
 */
const PAUSE = 0.35;
const TREASURE = 1.6;
const DEFEAT = 0.7;
/** Seconds between two checks whether a lesson or the end of the match can be shown. */
const NEWS_INTERVAL = 0.25;
/** Seconds that the teams fly: `least` for the shortest distance, and `most` for the whole way. */
const FLIGHT = { least: 0.8, most: 3 };

type Step = 'join' | 'search' | 'race' | 'over';

/**
 * The match screen: two teams fly up through the forest to one treasure. At the end, the screen
 * claims the prize by itself.
 */
@registered('FireflyMatchView')
export class FireflyMatchView extends RaceView {
  declare viewController: FireflyMatchViewController;
  private readonly parts = this.needs({
    teams: Node,
    ours_firefly: Node,
    enemy_firefly: Node,
    invitation: PLButton,
    searching: Node,
    text_layout: Node,
    trage_score: Label,
    my_score_label: Label,
    first_score_label: Label,
    hint: Label,
    rays: Node,
    group_treasure: Node,
    that_treasure: Node,
    click_treasure: PLButton,
    checker_view: Node,
    goods_layer: Node,
    check_button: PLButton,
    rule_button: PLButton,
    join_btn: PLButton,
    collect_btn: PLButton,
    claim_btn: PLButton,
    claim_label: Label,
    confetti: Node,
  });
  private readonly match = FireflyMatchController.instance;
  private readonly ours = this.addChildView(new TeamTrail());
  private readonly enemy = this.addChildView(new TeamTrail());
  private readonly goods = this.addChildView(new GiftBoxGoods());
  private flight: Tween | null = null;
  /** Whether the teams have reached their latest scores. */
  private hasLanded = false;
  /**
   * Whether the teams are flying to the end of the match. The result is announced only after the
   * player has seen who wins.
   */
  private isFinale = false;
  /**
   * Whether the end of the match is being shown. The screen then ignores all changes of the match.
   */
  private isEnding = false;
  /** The hint's x coordinate when a button is next to it. */
  private hintX = 0;
  /**
   * Whether the player's prize could not be claimed. After that, it isn't claimed automatically any
   * more, but only by a tap on the button.
   */
  private hasClaimFailed = false;

  /**
   * Whether this very view is on the screen. The player may have closed the screen and opened it
   * again with a new view.
   */
  private get isShown(): boolean {
    return this.isValid() && this.match.matchViewShowing;
  }

  private get step(): Step {
    const data = FireflyData.current;
    if (this.isJoining || this.match.isSearching) return 'search';
    if (data.isMatchWaiting()) return 'join';
    return data.inMatching() ? 'race' : 'over';
  }

  protected override onInit(): void {
    super.onInit();
    const { parts, match } = this;
    this.ours.bindNode(parts.ours_firefly);
    this.enemy.bindNode(parts.enemy_firefly);
    this.goods.bindNode(parts.goods_layer);
    this.hintX = parts.hint.node.x;
    this.showSearchIn(parts.searching, () => match.checkSearchStatus());
    turnLightTween(parts.rays).start();
    parts.click_treasure.onTouchEnd = () => this.showPrizesOrClaim();
    parts.check_button.onTouchEnd = () => this.setPrizesVisible(false);
    parts.rule_button.onTouchEnd = () =>
      this.isEnding || Entry.require(FireflyRuleViewController).showView();
    for (const button of [parts.join_btn, parts.invitation]) {
      button.onTouchEnd = () =>
        this.joinUnlessBusy(async () => {
          // `matchBegin` shows a tip itself if it fails.
          await match.matchBegin();
          return true;
        });
    }
    parts.collect_btn.onTouchEnd = () => {
      vibration.play();
      this.goToBoard();
    };
    parts.claim_btn.onTouchEnd = () => this.showEndAndClaim();
    this.addEventListener(EventName.UP_FIREFLY_MATCH_STATUS, this.draw);
    this.addEventListener(EventName.FIREFLY_UPDATA, this.checkEndAndFlyTeams);
    this.loopCall(NEWS_INTERVAL, NEWS_INTERVAL, () => this.startLessonOrClaim());
  }

  protected override onOpen(): void {
    super.onOpen();
    Entry.require(StatusBarViewController).hideStateUI(true);
    this.match.matchViewShowing = true;
    this.isEnding = this.hasClaimFailed = false;
    this.setPrizesVisible(false);
    this.drawChests(false, false);
    this.checkEndAndFlyTeams();
    this.fetchStandings();
  }

  protected override onClose(): void {
    Entry.require(StatusBarViewController).showStateUI(true);
    this.markHidden();
    if (this.step === 'over') this.viewController.reopenForPrizeOnce();
  }

  protected override onDestroy(): void {
    this.markHidden();
  }

  private markHidden(): void {
    this.match.matchViewShowing = this.hasLanded = false;
    this.flight?.stop();
  }

  protected fetchStandings(): void {
    const { step } = this;
    if (!this.isEnding && (step === 'race' || step === 'over'))
      void this.match.refreshOrRejoinMatch();
  }

  private checkEndAndFlyTeams(): void {
    if (!this.match.matchViewShowing || this.isEnding) return;
    // Set before `checkGameOver`, because the match may turn out to be over. The result must not
    // appear before the teams have flown to their final places.
    this.isFinale = true;
    this.match.checkGameOver(false);
    const { selfRank, enemyRank, targetScore, shownScores } = this.match.matchData;
    if (enemyRank.length === 0) {
      this.isFinale = false;
      this.draw();
      return;
    }
    const { ours, enemy } = this;
    this.hasLanded = false;
    this.flight?.stop();
    ours.setTeam(selfRank, targetScore, shownScores);
    enemy.setTeam(enemyRank, targetScore, shownScores);
    for (const { userId, value } of [...selfRank, ...enemyRank]) shownScores.set(userId, value);
    const distance = Math.min(Math.max(ours.relativeFlightLength, enemy.relativeFlightLength), 1);
    this.isFinale = this.step === 'over' && distance > 0;
    this.draw();
    this.flight = tween(this)
      .delay(PAUSE)
      .call(() => distance > 0 && playSoundIfOnlyWindow(AudioPath.FIREFLY_FLY))
      .animate(
        FLIGHT.least + (FLIGHT.most - FLIGHT.least) * distance,
        (share) => {
          ours.showFlightAt(share);
          enemy.showFlightAt(share);
        },
        { easing: 'sineInOut' },
      )
      .call(() => {
        this.hasLanded = true;
        this.isFinale = false;
        this.startLessonOrClaim();
        this.updateHintAndClaimButton();
      })
      .start();
  }

  private updateHintAndClaimButton(): void {
    const { hint, claim_btn } = this.parts;
    fade(hint.node, !this.isFinale);
    fade(claim_btn.node, this.step === 'over' && !this.isFinale && !this.isEnding);
    if (this.isFinale) return;
    hint.string = this.hintText();
    // The hint moves to the middle when no button is next to it.
    const x = this.isEnding ? 0 : this.hintX;
    if (hint.node.x === x) return;
    hint.node.x = x;
    fadeInNewContent(hint.node);
  }

  private hintText(): string {
    const { match, step } = this;
    const { enemyRank, enemyTeamScore } = match.matchData;
    const lead = match.getSelfTeamScore() - enemyTeamScore;
    const standing = lead > 0 ? 'ahead' : lead < 0 ? 'behind' : 'level';
    const race = enemyRank.length > 0 ? standing : 'silent';
    const hint = { join: 'join', search: 'search', race, over: match.getIsWin() ? 'won' : 'lost' };
    return i18nManager.getLabel(`firefly_hint_${hint[step]}`, [Math.abs(lead)]);
  }

  /**
   * Starts the lesson or the end of the match, as soon as the teams have landed and neither another
   * window nor a lesson is open.
   */
  private startLessonOrClaim(): void {
    if (!this.hasLanded || !this.isOnlyWindow || isLessonRunning()) return;
    if (this.step === 'race') this.startLesson('FireflyMatchBeginChecker');
    else if (!this.hasClaimFailed) void this.showEndAndClaim();
  }

  protected draw(): void {
    if (this.isEnding) return;
    const { parts, match, step } = this;
    const isOn = step === 'race' || step === 'over';
    const { selfRank, enemyRank, targetScore } = match.matchData;
    const isKnown = isOn && enemyRank.length > 0;
    if (step !== 'race') this.setPrizesVisible(false);
    fade(parts.invitation.node, step === 'join');
    fade(parts.join_btn.node, step === 'join');
    // The teams' scores arrive a moment after the match was found. Until then, the search stays on
    // the screen.
    const isAwaited = step === 'race' && !isKnown && parts.searching.active;
    fade(parts.searching, step === 'search' || isAwaited);
    for (const node of [parts.teams, parts.text_layout]) fade(node, isKnown);
    fade(parts.collect_btn.node, step === 'search' || step === 'race');
    this.updateHintAndClaimButton();
    parts.claim_label.string = i18nManager.getLabel(
      match.hasPrize ? 'firefly_claim' : 'firefly_see',
    );
    parts.trage_score.string = i18nManager.getLabel('firefly_target', [targetScore]);
    const roll = (label: Label, score = 0) =>
      TweenUtils.labelRollAnimation({ label, endValue: isOn ? score : 0 });
    roll(parts.my_score_label, FireflyData.current.matchValue);
    roll(parts.first_score_label, selfRank[0]?.value);
  }

  /**
   * Called when the player taps the treasure. Until the teams are known, a tip says that its
   * contents are still secret. After that, they are shown during the match, and claimed after it.
   * Does nothing while the match is ending, because the tip would already be about the next match.
   */
  private showPrizesOrClaim(): void {
    if (this.isEnding) return;
    const { claim_btn, check_button } = this.parts;
    if (this.step === 'over') {
      if (claim_btn.node.active) void this.showEndAndClaim();
      return;
    }
    this.setPrizesVisible(this.step === 'race');
    if (!check_button.node.active) tip('match_prize_secret');
  }

  setPrizesVisible(isShown: boolean): void {
    const rewards = rewardsOf(this.match.matchData);
    const { checker_view, check_button } = this.parts;
    const isOpen = isShown && rewards.length > 0;
    check_button.node.active = isOpen;
    fade(checker_view, isOpen);
    if (!isOpen) return;
    tween(checker_view.setScale(0.6)).to(0.16, { scale: 1 }, { easing: 'backOut' }).start();
    this.goods.showGoods(rewards);
    this.goods.popIn();
  }

  private drawChests(isTeamChestOpen: boolean, isBestChestOpen: boolean): void {
    const { group_treasure, that_treasure } = this.parts;
    for (const [holder, isOpen] of [
      [group_treasure, isTeamChestOpen],
      [that_treasure, isBestChestOpen],
    ] as const) {
      holder.child('chest/back').active = isOpen;
      holder.child('chest/lid').active = !isOpen;
      if (isOpen) pulseOnce(holder);
    }
  }

  /**
   * Shows the end of the match and claims the prize. If the player closes the screen before the
   * claim, the prize can still be claimed later.
   */
  private async showEndAndClaim(): Promise<void> {
    if (this.isEnding || this.step !== 'over') return;
    this.isEnding = true;
    this.updateHintAndClaimButton();
    if (!this.hasClaimFailed) {
      const isWin = this.match.getIsWin();
      const [winners, losers] = isWin ? [this.ours, this.enemy] : [this.enemy, this.ours];
      losers.fallBack();
      await winners.flyToTreasure(this.parts.group_treasure);
      if (!this.isShown) return;
      if (isWin) {
        this.drawChests(true, FireflyData.current.ranking === 0);
        uiSound.play(AudioPath.REWARD_OPEN);
        throwConfetti(this.parts.confetti);
      }
      await tween(this.parts.confetti)
        .delay(isWin ? TREASURE : DEFEAT)
        .start().done;
      if (!this.isShown) return;
    }
    const result = await this.viewController.claimAndShowResult();
    if (!result.isSucc) this.onClaimFailed(result.error);
  }

  private onClaimFailed(code: number): void {
    const isPaid = code === CODE_GOT_REWARD;
    if (!isPaid) tip('UI_internet_error');
    if (!this.isShown) return;
    this.isEnding = false;
    this.hasClaimFailed = true;
    if (isPaid || code === CODE_INVALID_REWARD) this.close();
    else this.checkEndAndFlyTeams();
  }
}
