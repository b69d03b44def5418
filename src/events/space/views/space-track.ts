import { AudioPath } from '../../../core/audio-path';
import { i18nManager } from '../../../core/i18n-manager';
import { fade, Label, type Node, type Tween, tween } from '../../../engine';
import type { pbMsg } from '../../../protocol/messages';
import { ChildView, PLButton, playSoundIfOnlyWindow, pulseOnce } from '../../../ui';
import { displayNameOf } from '../../../ui/decorate/player-name';
import { showFace } from '../../common/match/racer-face';
import { RacerFigure } from '../../common/match/racer-figure';

/** Seconds of the pause before the ships move, and of the shortest and the longest flight. */
const PAUSE = 0.35;
const FLIGHT = { least: 0.7, most: 1.8 };

/**
 * One racer's lane on the track. The ship's `y` position goes from 0 at the start to the height of
 * the lane.
 */
class Lane extends RacerFigure {
  readonly ship: Node;
  readonly flame: Node;
  private readonly trail: Node;
  private readonly points: Label;

  constructor(readonly node: Node) {
    super();
    this.ship = this.part('ship');
    this.flame = this.part('ship/hull/flame');
    this.trail = this.part('trail');
    this.points = this.part('ship/hull/points').component(Label);
  }

  showRacer(racer: pbMsg.Rank, name: string, startScore: number): void {
    this.assignUser(racer.userId, startScore);
    showFace(this.part('ship/hull/face'), racer);
    this.part('name').component(Label).string = name;
  }

  moveShip(animationShare: number, finishScore: number): void {
    this.interpolateScore(animationShare);
    const { score } = this;
    this.ship.y = this.node.height * Math.min(score / finishScore, 1);
    this.trail.scaleY = this.ship.y / this.node.height;
    this.points.string = String(Math.floor(score));
  }

  /** Shows the medal for a place, counted from 0. With -1, all medals are hidden. */
  showMedal(rankIndex: number): void {
    const medals = this.part('ship/hull/medals');
    for (const [index, medal] of medals.children.entries()) fade(medal, index === rankIndex);
    if (this.place >= 0) pulseOnce(medals);
    this.place = rankIndex;
  }

  private part(path: string): Node {
    return this.node.child(path);
  }
}

/** Five ships on their way up. Their medals change at the moment when one ship passes another. */
export class SpaceTrack extends ChildView {
  /** Called when the player's ship has reached the planet. */
  onArrival: () => void = () => {};
  onOwnShipTap: () => void = () => {};
  /** Whether the player's ship is on its way to the planet and will reach it in this flight. */
  isArriving = false;
  private lanes: Lane[] = [];
  private flight: Tween | null = null;

  get isOwnShipFlying(): boolean {
    const [own] = this.lanes;
    return own !== undefined && own.score < own.to;
  }

  protected override onInit(): void {
    this.lanes = this.node.children.map((node) => new Lane(node));
    const [own] = this.lanes;
    if (own) own.ship.child('hull').component(PLButton).onTouchEnd = () => this.onOwnShipTap();
    for (const [index, { ship }] of this.lanes.entries()) {
      const seconds = 1.1 + 0.13 * index;
      tween(ship.child('hull'))
        .by(seconds, { y: 7 }, { easing: 'sineInOut' })
        .by(seconds, { y: -7 }, { easing: 'sineInOut' })
        .repeatForever()
        .start();
    }
  }

  protected override onDestroy(): void {
    this.flight?.stop();
  }

  /**
   * Moves each racer's ship to the racer's score. The first racer is the player. The ship of a
   * racer who is new on the track starts from the score in `lastScores`.
   */
  flyTo(
    racers: readonly pbMsg.Rank[],
    target: number,
    lastScores: ReadonlyMap<string, number>,
  ): void {
    this.flight?.stop();
    for (const [index, lane] of this.lanes.entries()) {
      const racer = racers[index];
      fade(lane.node, racer !== undefined);
      if (!racer) lane.userId = null;
      else this.prepareFlight(lane, racer, lastScores.get(racer.userId) ?? 0, index);
    }
    const flying = this.lanes.slice(0, racers.length);
    const show = (share: number) => {
      for (const lane of flying) {
        lane.moveShip(share, target);
        lane.flame.scaleY = lane.to > lane.from ? 1 + 4 * share * (1 - share) : 1;
      }
      // The medals show the racers' places, so they stay hidden until the other racers are known.
      if (flying.length > 1) this.updateMedalsDuringFlight(flying);
      else flying[0]?.showMedal(-1);
    };
    show(0);
    const [own] = flying;
    this.isArriving = own !== undefined && own.from < target && own.to >= target;
    const way = Math.max(...flying.map(({ from, to }) => to - from)) / target;
    if (way <= 0) return;
    this.flight = tween(this)
      .delay(PAUSE)
      .call(() => playSoundIfOnlyWindow(AudioPath.SHIP_TRANSITION))
      .animate(FLIGHT.least + (FLIGHT.most - FLIGHT.least) * way, show, { easing: 'sineInOut' })
      .call(() => {
        if (!this.isArriving) return;
        this.isArriving = false;
        playSoundIfOnlyWindow(AudioPath.SHIP_GET);
        this.onArrival();
      })
      .start();
  }

  private prepareFlight(lane: Lane, racer: pbMsg.Rank, lastScore: number, index: number): void {
    // A lower score means that the next stage has begun, so the ship starts again from the bottom.
    if (lane.userId !== racer.userId || racer.value < lane.to) {
      lane.showRacer(
        racer,
        index === 0 ? i18nManager.getLabel('space_me') : displayNameOf(racer),
        lastScore,
      );
      tween(lane.ship.setScale(0))
        .delay(0.06 * index)
        .to(0.26, { scale: 1 }, { easing: 'backOut' })
        .start();
    }
    lane.prepareScoreAnimation(racer.value, racer.rankId);
  }

  private updateMedalsDuringFlight(lanes: readonly Lane[]): void {
    for (const lane of lanes) {
      const place = lane.placeIndexAmong(lanes);
      if (place === lane.place) continue;
      if (lane === lanes[0] && lane.place >= 0) {
        playSoundIfOnlyWindow(
          place < lane.place ? AudioPath.PENGUIN_JUMP : AudioPath.PENGUIN_DIVING,
        );
      }
      lane.showMedal(place);
    }
  }
}
