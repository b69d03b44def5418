import { AudioPath } from '../../../core/audio-path';
import { tip } from '../../../core/tips-manager';
import { clock, fade, Label, Node, type Point, tween, tweens } from '../../../engine';
import type { pbMsg } from '../../../protocol/messages';
import { ChildView, PLButton, playSoundIfOnlyWindow, pulseOnce } from '../../../ui';
import { displayNameOf } from '../../../ui/decorate/player-name';
import { isOwnPlayer } from '../../common/match/own-racer';
import { showFace } from '../../common/match/racer-face';
import { RacerFigure } from '../../common/match/racer-figure';

/** Seconds in which two members of a team change places. */
const OVERTAKING = 0.45;
/** Seconds from the last bottle to the treasure, and between the arrivals of two members. */
const HOMECOMING = 0.5;
const STAGGER = 0.05;
/** Where the winners wait below the treasure, by rank. */
const WINNERS: readonly Point[] = [
  { x: 0, y: -124 },
  { x: -74, y: -116 },
  { x: 74, y: -116 },
  { x: -146, y: -96 },
  { x: 146, y: -96 },
];
/** The highest place on the way where the other team doesn't cover the winners. */
const BELOW_WINNERS = 270;

/**
 * One member of a team: a face with wings. A tap shows the player's name. In the prefab, the
 * figures are placed by rank, best first.
 */
class FireFlyItem extends RacerFigure {
  private readonly points: Label;
  private name = '';

  constructor(readonly node: Node) {
    super();
    this.points = this.part('points').component(Label);
    node.child('body').component(PLButton).onTouchEnd = () => tip(this.name);
  }

  prepareFlight(racer: pbMsg.Rank, place: number, lastScore: number): void {
    if (this.userId !== racer.userId) {
      this.assignUser(racer.userId, lastScore);
      showFace(this.part('face'), racer);
      this.part('own').active = this.part('own_light').active = isOwnPlayer(racer);
    }
    this.name = isOwnPlayer(racer) ? 'firefly_me' : displayNameOf(racer);
    this.prepareScoreAnimation(racer.value, place);
  }

  override interpolateScore(share: number): void {
    super.interpolateScore(share);
    this.points.string = String(Math.floor(this.score));
  }

  moveToPlace(place: number, { x, y }: Point): void {
    tweens.stopAllOf(this.node);
    if (this.place < 0) this.node.setPosition(x, y);
    else tween(this.node).to(OVERTAKING, { x, y }, { easing: 'backOut' }).start();
    this.place = place;
    fade(this.part('crown'), place === 0);
  }

  async flyToTreasure({ x, y }: Point): Promise<void> {
    const { x: aside = 0, y: below = 0 } = WINNERS[this.place] ?? {};
    tweens.stopAllOf(this.node);
    await tween(this.node)
      .delay(STAGGER * this.place)
      .to(HOMECOMING, { x: x + aside, y: y + below, scale: 0.9 }, { easing: 'sineInOut' })
      .start().done;
  }

  private part(name: string): Node {
    return this.node.child(`body/${name}`);
  }
}

/**
 * One team's way up to the treasure. Its five members fly in formation, and light a bottle for each
 * sixth of the way.
 */
export class TeamTrail extends ChildView {
  private static lastBell = Number.NEGATIVE_INFINITY;

  private readonly parts = this.needs({ way: Node, flock: Node, bottles: Node, total: Label });
  private figures: FireFlyItem[] = [];
  private formation: Point[] = [];
  private target = 1;
  private litBottles = -1;

  /** Length of the team's next flight, as a share of the score that the team needs. */
  get relativeFlightLength(): number {
    return this.figures.reduce((sum, { from, to }) => sum + to - from, 0) / this.target;
  }

  protected override onInit(): void {
    const nodes = this.parts.flock.children;
    this.figures = nodes.map((node) => new FireFlyItem(node));
    this.formation = nodes.map(({ x, y }) => ({ x, y }));
    for (const [index, node] of nodes.entries()) {
      const seconds = 0.8 + 0.11 * index;
      tween(node.child('body'))
        .by(seconds, { y: 6 }, { easing: 'sineInOut' })
        .by(seconds, { y: -6 }, { easing: 'sineInOut' })
        .repeatForever()
        .start();
    }
  }

  /**
   * Prepares the flight to the new scores. `team` is sorted, best first. A member who has no figure
   * yet starts at the score in `lastScores`.
   */
  setTeam(
    team: readonly pbMsg.Rank[],
    target: number,
    lastScores: ReadonlyMap<string, number>,
  ): void {
    this.target = target;
    // Each member keeps the same figure. Otherwise nobody would be seen to overtake.
    const seated = team.toSorted((one, other) => one.userId.localeCompare(other.userId));
    for (const [index, figure] of this.figures.entries()) {
      const racer = seated[index];
      figure.node.active = racer !== undefined;
      if (racer)
        figure.prepareFlight(racer, team.indexOf(racer), lastScores.get(racer.userId) ?? 0);
    }
    for (const [index, bottle] of this.parts.bottles.children.entries()) {
      const mark = (target * (index + 1)) / this.parts.bottles.children.length;
      bottle.child('mark').component(Label).string = String(Math.round(mark));
    }
    this.showFlightAt(0);
  }

  showFlightAt(timeShare: number): void {
    let total = 0;
    for (const figure of this.figures) {
      figure.interpolateScore(timeShare);
      total += figure.score;
    }
    const way = Math.min(total / this.target, 1);
    this.parts.total.string = String(Math.floor(total));
    this.parts.flock.y = this.parts.way.height * way;
    this.moveFiguresByRank();
    this.fillBottles(way);
  }

  /** Lets the winners fly on from the last bottle, and gather below the treasure. */
  async flyToTreasure(treasure: Node): Promise<void> {
    const goal = this.parts.flock.toLocal(treasure.worldPosition);
    playSoundIfOnlyWindow(AudioPath.FIREFLY_FLY);
    const team = this.figures.filter(({ node }) => node.active);
    await Promise.all(team.map((figure) => figure.flyToTreasure(goal)));
  }

  /** Makes room for the winners, if this team was close behind. */
  fallBack(): void {
    const y = Math.min(BELOW_WINNERS - this.parts.flock.y, 0);
    for (const { node } of this.figures) {
      tween(node).by(HOMECOMING, { y }, { easing: 'sineInOut' }).start();
    }
  }

  private moveFiguresByRank(): void {
    for (const figure of this.figures) {
      const place = figure.placeIndexAmong(this.figures);
      if (place !== figure.place) figure.moveToPlace(place, this.formation[place] as Point);
    }
  }

  private fillBottles(progress: number): void {
    const bottles = this.parts.bottles.children;
    const filled = progress * bottles.length;
    for (const [index, bottle] of bottles.entries()) {
      const fill = bottle.child('fill');
      fill.scaleY = Math.min(Math.max(filled - index, 0), 1);
      for (const light of ['glow', 'sparks']) fade(bottle.child(light), fill.scaleY === 1);
    }
    const lit = Math.floor(filled);
    const last = bottles[lit - 1];
    if (last && this.litBottles >= 0 && lit > this.litBottles) {
      pulseOnce(last);
      // One sound is enough if both teams light a bottle at once.
      if (clock.time - TeamTrail.lastBell > 0.15) playSoundIfOnlyWindow(AudioPath.FIREFLY_LIGHT);
      TeamTrail.lastBell = clock.time;
    }
    this.litBottles = lit;
  }
}
