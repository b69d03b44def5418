import { PopupJudge } from '../../../activities/popups/popup-judge';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { TickManager } from '../../../core/tick-manager';
import { tip } from '../../../core/tips-manager';
import { fade, Label, Node, ProgressBar, tween, tweens } from '../../../engine';
import { StripView } from '../../../tasks/strip/strip-view';
import { PLButton, pulseOnce } from '../../../ui';
import { FireflyController } from '../firefly-controller';
import { FireflyViewOpenType } from '../firefly-define';
import { FireflyMatchController } from '../firefly-match-controller';
import { FireflyMatchViewController } from '../firefly-windows';

/** The share of the bar that each team keeps, however far it is behind. */
const LEAST_SHARE = 0.15;
/**
 * Seconds from the card's appearance to the introduction of the match. The card first appears when
 * the player has caught enough fireflies to join a match. The pause lets the last of these
 * fireflies finish its flight.
 */
const INTRO_DELAY = 1.2;
/** Seconds in which the rope between the teams moves. */
const PULL = 0.3;

/**
 * The event's card in the row of order cards. It shows an invitation to a match, the search for
 * one, or a tug of war between the two teams.
 */
export class FireflyEntrance extends StripView {
  private readonly parts = this.needs({
    click_btn: PLButton,
    search_btn: PLButton,
    timeLabel: Label,
    mascot: Node,
    waitContainer: Node,
    searchContainer: Node,
    matchContainer: Node,
    dots: Node,
    selfTeamProgressBar: ProgressBar,
    selfTeamValueLabel: Label,
    enemyTeamValueLabel: Label,
    light: Node,
    score_add: Node,
    dot: Node,
  });
  private readonly forest = FireflyController.instance;
  private readonly match = FireflyMatchController.instance;
  private seconds = 0;

  protected override onInit(): void {
    this.parts.click_btn.onTouchEnd = () => this.openMatchOrExplain();
    // The search doesn't open the match screen, so that the player can continue to merge.
    this.parts.search_btn.onTouchEnd = () => void this.match.matchBegin();
    this.addEventListener(EventName.UP_FIREFLY_MATCH_STATUS, () => {
      this.updateView();
      // Nothing else shows that the game is looking for teammates, so the row of cards scrolls to
      // this card.
      if (this.match.isSearching) this.strip.bringIntoView(this);
    });
    this.addEventListener(EventName.FIREFLY_UPDATA, this.updateView);
    this.addEventListener(EventName.FIREFLY_MATCH_SCORE_ADD, this.showScoreGain);
    this.eachSecond(() => this.updateTimeAndSearchDots());
    this.delayCall(INTRO_DELAY, () => this.requestMatchIntro());
    this.updateView();
    this.updateTimeAndSearchDots();
  }

  override get buttonUsableInPile(): Node | null {
    return this.parts.search_btn.node.find('plate');
  }

  override get hasDot(): boolean {
    return this.match.getIsGameOver();
  }

  override updateView(): void {
    const { parts, match } = this;
    const data = this.forest.fireflyData;
    const isMatched = data.inMatching() || match.getIsGameOver();
    fade(parts.searchContainer, match.isSearching);
    fade(parts.waitContainer, data.isMatchWaiting() && !match.isSearching);
    fade(parts.dot, this.hasDot);
    fade(parts.matchContainer, isMatched);
    if (!isMatched) return;

    const [own, enemy] = [match.getSelfTeamScore(), match.matchData.enemyTeamScore];
    const share = own + enemy > 0 ? own / (own + enemy) : 0.5;
    this.moveRope(Math.min(Math.max(share, LEAST_SHARE), 1 - LEAST_SHARE));
    parts.selfTeamValueLabel.string = String(own);
    parts.enemyTeamValueLabel.string = String(enemy);
  }

  /** Moves the knot of the rope to this share of the bar. */
  private moveRope(progress: number): void {
    const { selfTeamProgressBar: bar, light } = this.parts;
    const x = bar.node.width * (progress - 0.5);
    for (const part of [bar, light]) tweens.stopAllOf(part);
    tween(bar).to(PULL, { progress }, { easing: 'sineOut' }).start();
    tween(light).to(PULL, { x }, { easing: 'sineOut' }).start();
  }

  private requestMatchIntro(): void {
    // The new card is behind those of the other events, where the player may not see it. So the row
    // of cards scrolls to it.
    if (this.forest.fireflyData.awaitsFirstMatch) this.strip.bringIntoView(this);
    PopupJudge.request('FireflyMatchIntroTask');
  }

  private openMatchOrExplain(): void {
    if (this.match.isSearching) tip('tips_firefly02');
    else if (!this.forest.fireflyData.isMatchWaiting()) {
      Entry.require(FireflyMatchViewController).open(FireflyViewOpenType.ClickButton);
    }
  }

  private updateTimeAndSearchDots(): void {
    const left = this.forest.activity?.intervalToClose() ?? 0;
    this.parts.timeLabel.string = TickManager.formatActivityButtonTime(left);
    const dots = this.parts.dots.children;
    const last = this.seconds++ % dots.length;
    for (const [index, dot] of dots.entries()) dot.active = index <= last;
  }

  private showScoreGain(count: number): void {
    const { score_add: gain, mascot } = this.parts;
    this.updateView();
    if (!this.isActive()) return;
    pulseOnce(mascot);
    gain.component(Label).string = `+${count}`;
    tweens.stopAllOf(gain);
    gain.setPosition(0, 0).setScale(0.4).opacity = 255;
    tween(gain).to(0.4, { scale: 1 }).to(0.4, { y: 40 }).delay(0.3).to(0.3, { opacity: 0 }).start();
  }
}
