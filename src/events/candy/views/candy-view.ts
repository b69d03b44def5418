import { withoutCountingAsPlay } from '../../../core/acts';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { tip } from '../../../core/tips-manager';
import {
  fade,
  Label,
  Node,
  registered,
  stage,
  type Tween,
  timers,
  tween,
  uiSound,
} from '../../../engine';
import { GuideManager } from '../../../guide/guide-manager';
import { PlayerManager } from '../../../player/player-manager';
import { playerPorts } from '../../../player/ports';
import { showRewards } from '../../../player/show-rewards';
import { withWaitingScreen } from '../../../player/with-waiting-screen';
import { PLButton, pulseOnce } from '../../../ui';
import { pulseTween } from '../../../ui/reward/celebration';
import { pageBoardButtonPosition } from '../../../ui/status/ports';
import { RaceView } from '../../common/match/race-view';
import { CandyController } from '../candy-controller';
import { CandyMatchState, LAST_ROOM } from '../candy-define';
import {
  CandyFinalRewardViewController,
  CandyMatchRuleViewController,
  CandyPopRewardViewController,
} from '../candy-windows';
import { CandyRankPanel } from './candy-rank-panel';
import { CandyRoad } from './candy-road';
import { showPrize } from './racer-look';

const { WAITING, SEARCHING, MATCHING, END } = CandyMatchState;

/** Seconds in which the clouds cover the screen, and in which they move apart again. */
const CLOUDS = { cover: 0.24, part: 0.36 };

/** The map of the race. It opens and closes behind clouds of candyfloss. */
@registered('CandyView')
export class CandyView extends RaceView {
  private readonly parts = this.needs({
    all: Node,
    yun_kaichang: Node,
    scroll: Node,
    rank_panel: Node,
    motto: Node,
    matching_layer: Node,
    waitting_layer: Node,
    searching_layer: Node,
    end_layer: Node,
    exchange_reward: Node,
    go_pulse: Node,
    btn_off: Node,
    step: Node,
    btn_candy_num: Label,
    claim: Node,
    candy_num: Label,
    go_btn: PLButton,
    search_btn: PLButton,
    start_btn: PLButton,
    store: PLButton,
    collect_btn: PLButton,
    rule_btn: PLButton,
    close_button: PLButton,
  });
  private readonly candy = CandyController.instance;
  private readonly rules = Entry.require(CandyMatchRuleViewController);
  private readonly rewardPanel = Entry.require(CandyPopRewardViewController);
  private readonly road = this.addChildView(
    new CandyRoad((roomId) => this.runUnlessBusy(() => this.showRoomRewards(roomId))),
  );
  private readonly rankPanel = this.addChildView(new CandyRankPanel());
  private pulse: Tween | null = null;
  /**
   * Whether the clouds have moved apart. Becomes false again as soon as the map begins to close.
   */
  private isMapVisible = false;
  /** Settles when the player's piece has arrived in its room. */
  private walk = Promise.resolve();

  protected override onInit(): void {
    super.onInit();
    const { parts, candy } = this;
    this.road.bindNode(parts.scroll);
    this.rankPanel.bindNode(parts.rank_panel);
    this.showSearchIn(parts.searching_layer, () =>
      candy.isRacingOrFinished ? candy.refreshRace() : candy.checkSearchStatus(),
    );
    parts.go_btn.onTouchEnd = () => this.runUnlessBusy(() => this.advanceOrFinishRace());
    this.scope.add(pageBoardButtonPosition, () =>
      this.isActive() ? parts.collect_btn.node.worldPosition : undefined,
    );
    parts.start_btn.greyWhenOff = false;
    for (const button of [parts.search_btn, parts.start_btn]) {
      button.onTouchEnd = () =>
        this.joinUnlessBusy(async () => (await candy.joinMatch()) !== WAITING);
    }
    for (const button of [parts.rule_btn, parts.store]) {
      button.onTouchEnd = () =>
        this.runUnlessBusy(() => this.rules.showRules(() => this.goToBoard()));
    }
    parts.collect_btn.onTouchEnd = () => this.goToBoard();
    parts.close_button.onTouchEnd = () => this.close();
    this.addEventListener(EventName.CANDY_DATA_CAHNGE, this.draw);
    this.addEventListener(EventName.CANDY_MATCH_STATE_CHANGE, this.drawBottom);
    this.addEventListener(EventName.CANDY_NUM_CHANGE, this.drawBottom);
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, this.drawBottom);
    this.eachSecond(() => this.startGuideIfDue());
  }

  protected override onOpen(): void {
    super.onOpen();
    playerPorts.report('candytown_open', {});
    const { candy, rules } = this;
    this.rankPanel.showRacers(candy.matchRoomData.lastMatchData.rankList);
    this.draw();
    this.fetchStandings();
    void this.runUnlessBusy(async () => {
      await this.openMap();
      if (!this.isActive()) return;
      if (rules.isFirstShow) await rules.showRules();
      if (!this.isMapVisible) return;
      if (candy.state === END) await this.settleRaceAndJoinNext();
      else if (candy.hasFreeReward) await this.showRoomRewards(candy.candyData.currentRoomId);
    });
  }

  protected fetchStandings(): void {
    void this.candy.refreshRace();
  }

  override close(): void {
    if (!this.isMapVisible) return;
    this.isMapVisible = false;
    // Windows that are still loading for the map must not open after the player has left it.
    for (const panel of [this.rules, this.rewardPanel]) panel.hideView();
    void this.swapBehindClouds(() => {
      this.parts.all.active = false;
    }).then(() => this.viewController.hideView());
  }

  private async openMap(): Promise<void> {
    const { parts, candy, road } = this;
    parts.all.active = false;
    if (this.rules.isFirstShow) this.rules.preloadView();
    await this.swapBehindClouds(() => {
      parts.all.active = true;
      road.scrollToRoom(candy.candyData.currentRoomId);
    });
    if (!this.isActive()) return;
    this.isMapVisible = true;
    road.bounceBuildings();
    this.draw();
  }

  /**
   * Covers the screen with clouds and moves them apart again. `swap` is called while they hide
   * everything.
   */
  private async swapBehindClouds(swap: () => void): Promise<void> {
    const { yun_kaichang: clouds } = this.parts;
    const move = (share: number) => {
      for (const cloud of clouds.children) {
        cloud.x = Math.sign(cloud.scaleX) * (share - 1) * (stage.size.width / 2 + 300);
      }
    };
    move(0);
    clouds.active = true;
    uiSound.play(AudioPath.CLOUD_MOVE_IN);
    await tween(clouds)
      .animate(CLOUDS.cover, move, { easing: 'sineOut' })
      .call(() => {
        swap();
        uiSound.play(AudioPath.CLOUD_MOVE_OUT);
      })
      .animate(CLOUDS.part, (share) => move(1 - share), { easing: 'sineIn' })
      .start().done;
    clouds.active = false;
  }

  // ---- taps ----

  private async advanceOrFinishRace(): Promise<void> {
    const { candy } = this;
    const here = candy.candyData.currentRoomId;
    if (candy.state === END) return this.settleRaceAndJoinNext();
    if (!candy.nextRoom && !(await withWaitingScreen(candy.refreshRace()))) {
      return tip('UI_internet_error');
    }
    // The map may have been closed after a step, before the room's window opened. The player must
    // not walk past that room's reward.
    if (candy.hasFreeReward) return this.showRoomRewards(here);
    if (candy.isRetryingRoomRequest && !candy.canMoveToNextRoom) {
      // Retries the pending request for a room now, without waiting for the next save.
      PlayerManager.forceSync();
      return tip('UI_internet_error');
    }
    if (!candy.forward(here + 1)) return tip('no_enough_candy');
    // The player has taken a step without help, so the lesson about it is not needed.
    GuideManager.instance.finishGuide('CandyMatchChecker');
    this.road.scrollToRoom(here + 1, 0.8);
    await this.walk;
    if (this.isMapVisible)
      await (here + 1 === LAST_ROOM
        ? this.settleRaceAndJoinNext()
        : this.showRoomRewards(here + 1));
  }

  private async showRoomRewards(roomId: number): Promise<void> {
    if (roomId > this.candy.candyData.currentRoomId) tip('no_arrive_target');
    if (roomId !== LAST_ROOM && !this.candy.matchRoomData.room(roomId)) return;
    this.rankPanel.isAwaitingPrize = true;
    await this.rewardPanel.popRewardPanelByRoomId(roomId);
    if (this.rewardPanel.hasBoughtBigReward && this.isMapVisible) this.flyRewardToRankPanel(roomId);
    else this.showStandings();
  }

  private showStandings(): void {
    this.rankPanel.isAwaitingPrize = false;
    this.rankPanel.showRacers(this.candy.matchRoomData.rankList);
  }

  private async settleRaceAndJoinNext(): Promise<void> {
    const { candy } = this;
    // The place is shown only if the server has confirmed it, because it would otherwise be a
    // guess. The server can't confirm it if the race was already paid.
    const isSettled = await withWaitingScreen(candy.confirmFinalPlace());
    if (!this.isMapVisible) return;
    if (isSettled) await this.showRoomRewards(LAST_ROOM);
    if (isSettled && candy.matchRoomData.heldRooms.length > 0) {
      await Entry.require(CandyFinalRewardViewController).popFinalRewardPanel(
        candy.earnedRaceRewards,
      );
    }
    const rewards = isSettled === null ? null : await candy.takeReward();
    if (rewards) await showRewards(rewards);
    else tip('UI_internet_error');
    this.close();
    // Joins the next race only when the clouds hide the map. Otherwise the player would see the new
    // search.
    timers.delay(CLOUDS.cover, () => void withoutCountingAsPlay(() => candy.joinMatch()));
  }

  private startGuideIfDue(): void {
    const isDue = this.isMapVisible && !this.isBusy && this.candy.canMoveToNextRoom;
    if (isDue) this.startLesson('CandyMatchChecker');
  }

  // ---- drawing ----

  /**
   * While the clouds hide the map, all racers stay where the player last saw them. They walk on
   * when the clouds have moved apart.
   */
  protected draw(): void {
    const { matchRoomData: race } = this.candy;
    this.drawBottom();
    fade(this.parts.motto, race.rankList.length === 0);
    this.road.drawRooms(race);
    this.road.assignPieces(race.rankList, race.lastMatchData.rankList);
    if (!this.isMapVisible) return;
    this.walk = this.road.carsMove(race.rankList);
    this.rankPanel.showRacers(race.rankList);
    race.saveLastShown();
  }

  private drawBottom(): void {
    const { parts, candy } = this;
    const { candyNum, maxCandyValue } = candy.candyData;
    // A race has been found, but its racers aren't known yet.
    const isAwaitingRivals = candy.state === MATCHING && candy.matchRoomData.rankList.length === 0;
    const phase = this.isJoining || isAwaitingRivals ? SEARCHING : candy.state;
    const state = candy.canPlay() ? phase : null;
    fade(parts.waitting_layer, state === WAITING);
    parts.start_btn.interactable = state === WAITING;
    fade(parts.searching_layer, state === SEARCHING);
    fade(parts.matching_layer, state === MATCHING || state === END);
    fade(parts.end_layer, state === null);
    parts.candy_num.string = `${candyNum}/${maxCandyValue}`;
    fade(parts.step, state !== END);
    fade(parts.claim, state === END);
    const { nextRoom } = candy;
    if (nextRoom) parts.btn_candy_num.string = String(nextRoom.arriveCost);

    fade(parts.btn_off, !candy.hasActionOnMap);
    if (candy.hasActionOnMap) {
      this.pulse ??= pulseTween(parts.go_pulse).start();
    } else {
      this.pulse?.stop();
      this.pulse = null;
      parts.go_pulse.setScale(1);
    }
  }

  /**
   * Lets a big reward fly from its room's sign to the player's card, which counts these rewards.
   */
  private flyRewardToRankPanel(roomId: number): void {
    const { exchange_reward: flyer, rank_panel, all } = this.parts;
    const race = this.candy.matchRoomData;
    const sign = this.road.signOf(roomId);
    const card = rank_panel.children[(race.ownRacer?.color ?? 0) - 1];
    if (!sign || !card) {
      this.showStandings();
      return;
    }
    const from = all.toLocal(sign.worldPosition);
    const { x, y } = all.toLocal(card.worldPosition);
    showPrize(flyer, race.room(roomId)?.bigReward ?? '');
    uiSound.play(AudioPath.FINAL_RECEIVE);
    flyer.active = true;
    tween(flyer.child('guang')).by(1.2, { angle: -216 }).start();
    tween(flyer.setPosition(from.x, from.y).setScale(0.6))
      .to(0.3, { scale: 1.4 }, { easing: 'backOut' })
      .delay(0.3)
      .to(0.5, { x, y, scale: 0.6 }, { easing: 'sineIn' })
      .call(() => {
        this.showStandings();
        pulseOnce(card);
      })
      .to(0.1, { scale: 0 })
      .call(() => {
        flyer.active = false;
      })
      .start();
  }
}
