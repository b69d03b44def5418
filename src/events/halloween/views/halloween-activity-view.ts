import { BoardType } from '../../../board/model/game-board-define';
import { tunables } from '../../../config/tunables';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import { tip } from '../../../core/tips-manager';
import {
  fade,
  fadeInNewContent,
  Label,
  Node,
  ProgressBar,
  registered,
  setGrey,
  strayTaps,
  tween,
  tweens,
  uiSound,
} from '../../../engine';
import { isGuideRunning } from '../../../guide/guide-gates';
import { rewardsOfProps } from '../../../player/reward-tables';
import { withWaitingScreen } from '../../../player/with-waiting-screen';
import { GiftBoxGoods } from '../../../store/gift-packs/gift-box-goods';
import { PLButton, pulseOnce } from '../../../ui';
import { RowViews } from '../../../ui/row-views';
import { RaceView } from '../../common/match/race-view';
import { HalloweenController } from '../halloween-controller';
import { HalloweenStatus } from '../halloween-define';
import { HalloweenRewardViewController, HalloweenRuleViewController } from '../halloween-windows';
import { Pinata } from './pinata';
import { PinataParty } from './pinata-party';

/** Seconds between two requests for the group while it isn't known yet. */
const RETRY = 3;
/** Force of a rival's hit. The player's own hits have force 1. */
const RIVAL_FORCE = 0.6;
/** Reported to analytics when the player joins the contest on this screen. */
const OPEN_TYPE = 1;

/** "wait": the group is not known yet, or the rivals' last hits are still being shown. */
type Step = 'join' | 'search' | 'wait' | 'hit' | 'merge' | 'claim';

/**
 * The pinata screen: the pinata, the five players who hit it, the prizes, and one button for the
 * next action.
 */
@registered('HalloweenActivityView')
export class HalloweenActivityView extends RaceView {
  protected override readonly boards = [BoardType.MAIN, BoardType.CUP];
  private readonly parts = this.needs({
    pinata: Node,
    party: Node,
    searching: Node,
    invitation: PLButton,
    strength: ProgressBar,
    strength_label: Label,
    mallet: Node,
    finger: Node,
    prizes: Node,
    place_label: Label,
    stock: PLButton,
    stock_label: Label,
    hint: Label,
    rule_btn: PLButton,
    pinata_btn: PLButton,
    join_btn: PLButton,
    hit_btn: PLButton,
    merge_btn: PLButton,
    claim_btn: PLButton,
  });
  private readonly event = HalloweenController.instance;
  private readonly pinata = this.addChildView(new Pinata());
  private readonly party = this.addChildView(
    new PinataParty(this.event.halloweenData.shownHits, {
      target: () => this.pinata.middle,
      onLanded: (side) => {
        this.pinata.animateHit(side, RIVAL_FORCE);
        this.draw();
      },
    }),
  );
  private readonly goods = new RowViews(this, () => new GiftBoxGoods());
  private readonly shownPrizes: string[] = [];
  private side = 1;
  /** Seconds since the player's last hit. */
  private sinceHit = 0;
  private hasTaught = false;
  /** Whether the hit button has its colours. It is grey while the player can't hit. */
  private isLit = true;
  /**
   * Whether a claim is under way. The screen isn't redrawn meanwhile, so that the next pinata
   * appears behind the reward window, not before it.
   */
  private isClaiming = false;

  private get step(): Step {
    const { event } = this;
    const { maxCount } = event.halloweenData;
    if (this.isJoining) return 'search';
    if (!event.isInContest) return 'join';
    if (event.halloweenStatus === HalloweenStatus.MATCHING) return 'search';
    if (maxCount === 0) return 'wait';
    if (event.hasReward()) return this.party.totalShownHits >= maxCount ? 'claim' : 'wait';
    return event.getResourceCount() > 0 ? 'hit' : 'merge';
  }

  /** Whether the pinata is broken and the player has seen the last hit, too. */
  get hasShownFinalHit(): boolean {
    return this.step === 'claim';
  }

  /**
   * Whether the hammer of the last hit is still visible. Another button has just replaced the hit
   * button then, so a tap was still meant for the hit button.
   */
  private get isHammerSwinging(): boolean {
    return this.parts.mallet.active;
  }

  protected override onInit(): void {
    super.onInit();
    const { parts, event } = this;
    this.pinata.bindNode(parts.pinata);
    this.party.bindNode(parts.party);
    this.showSearchIn(
      parts.searching,
      () => event.halloweenStatus === HalloweenStatus.MATCHING && event.requestSearchMatching(),
    );
    tween(parts.finger).by(0.35, { y: 22 }).by(0.35, { y: -22 }).repeatForever().start();

    for (const button of [parts.rule_btn, parts.stock]) {
      button.onTouchEnd = () => Entry.require(HalloweenRuleViewController).showView();
    }
    for (const card of parts.prizes.children) {
      card.child('unknown').component(PLButton).onTouchEnd = () => tip('match_prize_secret');
    }
    for (const button of [parts.pinata_btn, parts.hit_btn]) {
      // Players tap very fast here, and mean every tap, even if the finger slides.
      button.clickGap = 0;
      button.cancelOnDrag = false;
      button.sound = '';
    }
    parts.hit_btn.onTouchEnd = () => this.hitOrExplain();
    parts.pinata_btn.onTouchEnd = () => this.hitOrPressButton();
    for (const button of [parts.join_btn, parts.invitation]) {
      button.onTouchEnd = () => this.joinUnlessBusy(() => event.requestJoinMatching(OPEN_TYPE));
    }
    parts.claim_btn.onTouchEnd = () =>
      this.isHammerSwinging || this.runUnlessBusy(() => this.claim());
    parts.merge_btn.onTouchEnd = () => this.isHammerSwinging || this.goToBoard();
    this.addEventListener(EventName.HALLOWEEN_STATUS_UPDATE, this.draw);
    this.addEventListener(EventName.HALLOWEEN_REMAIN_CHANGE, this.draw);
    this.loopCall(RETRY, RETRY, () => event.halloweenData.maxCount > 0 || this.fetchStandings());
    this.eachSecond(() => this.updateHintAndLesson());
  }

  protected override onOpen(): void {
    super.onOpen();
    this.isClaiming = false;
    this.draw();
    this.fetchStandings();
  }

  protected override onOpenAnimationComplete(): void {
    if (this.step === 'join') this.startLesson('HalloweenViewChecker');
  }

  private updateHintAndLesson(): void {
    const { event } = this;
    const { hitCount } = event.halloweenData;
    const canHit = this.step === 'hit';
    // The finger doesn't appear during a guide, because the guide shows a finger of its own.
    this.sinceHit = canHit && !isGuideRunning() ? this.sinceHit + 1 : 0;
    fade(this.parts.finger, this.sinceHit >= tunables.pinataHintDelay);
    if (canHit && event.isFirstContest && hitCount === 0 && !this.hasTaught) {
      this.hasTaught = this.startLesson('HalloweenViewClickPumpkinChecker');
    }
  }

  protected fetchStandings(): void {
    if (this.event.halloweenStatus !== HalloweenStatus.FIGHTING || this.isBusy) return;
    void this.event.requestHalloweenData();
  }

  /**
   * Handles a tap on the pinata. Before the contest and after the pinata has broken, the tap works
   * like the button below. Otherwise it is a hit.
   */
  private hitOrPressButton(): void {
    const { step, parts } = this;
    if (step !== 'join' && step !== 'claim') this.hitOrExplain();
    else if (!strayTaps.wasJustTappedWithin(parts.pinata_btn.node.worldBounds)) {
      uiSound.play(AudioPath.SFX_BUTTONPRESS);
      parts[`${step}_btn`].onTouchEnd?.();
    }
  }

  /**
   * Hits the pinata, from the left and the right in turn. If the player can't hit, the screen shows
   * why.
   */
  private hitOrExplain(): void {
    const { mallet, finger, stock, hint } = this.parts;
    if (this.step === 'merge') {
      pulseOnce(stock.node);
      tip('halloween_no_hammer');
    }
    if (this.step === 'search' || this.step === 'wait') pulseOnce(hint.node);
    if (!this.event.canHitPumpkins()) return;
    this.side = -this.side;
    this.sinceHit = 0;
    fade(finger, false);
    tweens.stopAllOf(mallet);
    const { side } = this;
    Object.assign(mallet, { active: true, opacity: 255, x: -210 * side, scaleX: side });
    mallet.angle = 30 * side;
    tween(mallet)
      .to(0.06, { angle: -55 * side })
      .to(0.2, { angle: -15 * side }, { easing: 'sineOut' })
      .to(0.3, { opacity: 0 })
      .call(() => {
        mallet.active = false;
      })
      .start();
    // The animation comes before the hit is counted. Otherwise the hit that breaks the pinata
    // wouldn't be seen.
    this.pinata.animateHit(side);
    this.party.hopOwnFigure();
    pulseOnce(stock.node);
    this.event.hitPumpkins();
  }

  private async claim(): Promise<void> {
    this.isClaiming = true;
    const { isSuccess, outcome } = await withWaitingScreen(this.event.requestGetReward());
    if (outcome) await Entry.require(HalloweenRewardViewController).openRewardWindow(outcome);
    else if (!isSuccess) tip('UI_internet_error');
    this.isClaiming = false;
    if (this.isActive()) this.draw();
  }

  protected draw(): void {
    if (this.isClaiming) return;
    const { parts, event, party, pinata } = this;
    const { list, maxCount } = event.halloweenData;
    party.showGroup(list);
    const { step } = this;
    const left = Math.max(maxCount - party.totalShownHits, 0);
    party.crownBreaker(step === 'claim');
    if (step === 'claim') pinata.burst();
    else {
      pinata.ensureWholePinata(event.getPumpkinSkin());
      pinata.showDamage(maxCount > 0 ? 1 - left / maxCount : 0);
    }
    fade(parts.strength.node, left > 0);
    const progress = left > 0 ? Math.max(left / maxCount, 0.08) : 0;
    tweens.stopAllOf(parts.strength);
    if (parts.strength.node.wasVisibleLastFrame)
      tween(parts.strength).to(0.15, { progress }).start();
    else parts.strength.progress = progress;
    parts.strength_label.string = `${left}/${maxCount}`;
    fade(parts.invitation.node, step === 'join');
    // The group's data arrives a moment after the group was found. Until then, the search stays on
    // the screen.
    const isAwaited = step === 'wait' && maxCount === 0 && parts.searching.active;
    fade(parts.searching, step === 'search' || isAwaited);
    parts.stock_label.string = `${event.getResourceCount()}/${event.hammerMaxNum}`;
    parts.hint.string = i18nManager.getLabel(`halloween_hint_${step}`, [party.ownPlaceIndex + 1]);
    const button = step === 'search' || step === 'wait' ? 'hit' : step;
    for (const name of ['join', 'hit', 'merge', 'claim'] as const) {
      fade(parts[`${name}_btn`].node, name === button);
    }
    const canHit = step === 'hit';
    if (button === 'hit' && canHit !== this.isLit) fadeInNewContent(parts.hit_btn.node);
    this.isLit = canHit;
    setGrey(parts.hit_btn.node, !canHit);
    this.drawPrizes();
  }

  /**
   * Shows the prize for the player's place (before the contest, for the first place), and the two
   * extra prizes.
   */
  private drawPrizes(): void {
    const { parts, event } = this;
    const { joinReward, lastHitReward, hitCount } = event.halloweenData;
    const place = event.halloweenData.list.length > 0 ? this.party.ownPlaceIndex + 1 : 1;
    parts.place_label.string = i18nManager.getLabel('halloween_prize_place', [place]);
    const prizes = [
      [event.getRankRewardId(place), this.step === 'claim'],
      [joinReward, hitCount > 0],
      [lastHitReward, event.ownOutcomeSoFar.isBreaker],
    ] as const;
    for (const [index, [id, isEarned]] of prizes.entries()) {
      const card = parts.prizes.children[index] as Node;
      const goods = card.child('goods_layer');
      if (id && id !== this.shownPrizes[index]) {
        this.goods.viewFor(goods).showGoods(rewardsOfProps(id));
        fadeInNewContent(goods);
      }
      this.shownPrizes[index] = id;
      fade(goods, id !== '');
      fade(card.child('unknown'), !id);
      fade(card.child('earned'), isEarned);
    }
  }
}
