/*
 * Draws the candy count, a caption or the player's place on the card, and opens the map on a tap.
 * Events about candy, the state of the race and its data lead to `updateView`, which reads
 * everything anew from the controller. The card itself remembers only the place shown last, to
 * notice a change.
 */
import { type CardContent, EntranceCardView } from '../../../activities/entrances/event-strip-card';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { fade, Node } from '../../../engine';
import { LevelUpCelebration } from '../../../passcard/entrance/level-up-celebration';
import { passOf } from '../../../passcard/model/pass-card-controller';
import { pulseOnce } from '../../../ui';
import { CandyController } from '../candy-controller';
import { CandyMatchState } from '../candy-define';
import type { CandyGain } from '../candy-match-data';
import { CandyViewController } from '../candy-windows';
import { candyHooks } from '../ports';
import { showMedal } from './racer-look';

/**
 * The event's card in the row of order cards. It shows how much candy the player has, the state of
 * the race and the player's place.
 */
export class CandyEntrance extends EntranceCardView {
  private readonly parts = this.needs({ ranking: Node, gototown: Node, quering: Node });
  private readonly candy = CandyController.instance;
  private readonly levelUp = new LevelUpCelebration(this, passOf('candy'));
  private place = 0;

  protected override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.CANDY_NUM_CHANGE, this.onCandyChange);
    this.addEventListener(EventName.CANDY_MATCH_STATE_CHANGE, this.updateView);
    this.addEventListener(EventName.CANDY_DATA_CAHNGE, this.updateView);
    this.scope.add(candyHooks.passLevelGained, () => this.levelUp.queueIfLevelUnseen());
    // Checks once at the start too, because the hook reports only levels gained after this card
    // began to listen.
    this.levelUp.queueIfLevelUnseen();
  }

  protected override onDestroy(): void {
    super.onDestroy();
    this.levelUp.cancel();
  }

  override updateView(): void {
    super.updateView();
    const { parts, candy, caption } = this;
    // At most one of the two nodes is the caption. If the caption is null, both are hidden and the
    // progress is visible.
    for (const one of [parts.quering, parts.gototown]) fade(one, one === caption);
    this.setProgressVisible(!caption);
    // Outside `MATCHING` the place is 0, so a place from an earlier state doesn't stay on the
    // card.
    const place = candy.state === CandyMatchState.MATCHING ? candy.getSelfRankId() : 0;
    // Without this return, each candy gained would make the medal pulse, even if the place is the
    // same.
    if (place === this.place) return;
    this.place = place;
    showMedal(parts.ranking, place);
    pulseOnce(parts.ranking);
  }

  /**
   * The caption in the place of the count, or null. While new candy arrives, the player sees the
   * count instead.
   */
  private get caption(): Node | null {
    const { parts, candy } = this;
    if (this.isAnimatingGain) return null;
    // Tested before the full store, so a player who is searching with a full store sees `quering`.
    if (candy.state === CandyMatchState.SEARCHING) return parts.quering;
    return candy.candyData.getCandyIsFull() ? parts.gototown : null;
  }

  protected readContent(): CardContent {
    const { candyData, hasActionOnMap: hasDot } = this.candy;
    return { current: candyData.candyNum, need: candyData.maxCandyValue, hasDot };
  }

  protected secondsLeft(): number {
    // Without an activity, the card reports 0 seconds left.
    return this.candy.activity?.intervalToClose() ?? 0;
  }

  protected onTap(): void {
    Entry.require(CandyViewController).showView();
  }

  /**
   * The event carries either a plain number or a `CandyGain`. Only a gain with `showAnimation` is
   * animated, but the card is redrawn in both cases.
   */
  private onCandyChange(gain: CandyGain | number): void {
    if (typeof gain === 'object' && gain.showAnimation)
      this.animateGain({ addValue: gain.change, isRealNumber: true, animationPoint: gain.point });
    this.updateView();
  }
}
