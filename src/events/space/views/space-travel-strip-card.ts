import { type CardContent, EntranceCardView } from '../../../activities/entrances/event-strip-card';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { RecyclePoolManager } from '../../../core/recycle-pool-manager';
import { fade, Node, Prefab, tween } from '../../../engine';
import { playerPorts } from '../../../player/ports';
import { PLButton, pulseOnce } from '../../../ui';
import { SpaceOpenType, SpaceStatus } from '../space-define';
import { SpaceTravelController } from '../space-travel-controller';
import { SpaceCompetitionViewController } from '../space-windows';

const POOL = 'flutter_num';
const FLUTTER = 0.7;

/** Seconds in which the rocket flies round the planet, and for which it then rests. */
const LAP = 3;
const REST = 2;
/** Half the width and half the height of the rocket's path. */
const PATH = { x: 56, y: 15 };
/** Where the rocket rests on its path, in radians: in front of the planet, on its left. */
const START = -0.7 * Math.PI;
/** How far the picture of the rocket is turned, in degrees. */
const ROCKET_ANGLE = 45;

/**
 * The event's card in the row of order cards. It shows the player's place and progress, and a "+1"
 * for each point.
 */
export class SpaceTravelEntrance extends EntranceCardView {
  private readonly parts = this.needs({
    wait_for_fighting: PLButton,
    searching: Node,
    dots: Node,
    planet: Node,
    orbit: Node,
    rocket: Node,
    rankIcon: Node,
    startpoint: Node,
    endpoint: Node,
    flutter_num: Prefab,
  });
  private readonly space = SpaceTravelController.instance;
  private readonly pool = Entry.require(RecyclePoolManager);
  protected override readonly leastFill = 0;

  protected override onInit(): void {
    super.onInit();
    this.parts.wait_for_fighting.onTouchEnd = () => this.openRace();
    this.addEventListener(EventName.SPACE_TRAVEL_STATUS_UPDATE, this.updateView);
    this.addEventListener(EventName.SPACE_RANK_CHANGE, this.updateAndBounceRank);
    this.addEventListener(EventName.SPACE_OBJECT_MERGE, this.showPlusOne);
    // Gifts are claimed in the race window, which covers this card. So the card updates itself
    // every second.
    this.eachSecond(() => this.updateView());
    this.animatePlanet();
    this.animateSearchDots();
  }

  protected override onDestroy(): void {
    super.onDestroy();
    this.pool.clearPool(POOL);
  }

  override get buttonUsableInPile(): Node {
    return this.parts.wait_for_fighting.node;
  }

  override updateView(): void {
    super.updateView();
    const { space } = this;
    fade(this.parts.wait_for_fighting.node, space.hasNotQueued);
    fade(this.parts.searching, space.spaceStatus === SpaceStatus.MATCHING);
    this.setProgressVisible(space.spaceStatus === SpaceStatus.FIGHTING);
    for (const [place, medal] of this.parts.rankIcon.children.entries()) {
      fade(medal, place === space.shownRank);
    }
  }

  protected readContent(): CardContent {
    const { space } = this;
    return { current: space.currentScore, need: space.target, hasDot: space.isComplete };
  }

  protected secondsLeft(): number {
    return this.space.activity?.intervalToClose() ?? 0;
  }

  protected onTap(onShown?: () => void): void {
    if (this.space.hasNotQueued && this.space.checkGameOverTenMinit()) return;
    Entry.require(SpaceCompetitionViewController).open(SpaceOpenType.Entrance, onShown);
  }

  private openRace(): void {
    const { biStage } = this.space.userSpaceTravelData;
    this.onTap(() => playerPorts.report('match_open', { open_type: 1, match_stage: biStage }));
  }

  private animatePlanet(): void {
    this.flyRocketRoundPlanet(0);
    tween(this.parts.rocket)
      .animate(LAP, (share) => this.flyRocketRoundPlanet(share), { easing: 'sineInOut' })
      .delay(REST)
      .repeatForever()
      .start();
  }

  /** Puts the rocket on its path. `share` is the covered part of a lap, from 0 to 1. */
  private flyRocketRoundPlanet(share: number): void {
    const { planet, orbit, rocket } = this.parts;
    const turn = START + 2 * Math.PI * share;
    const right = Math.cos(turn);
    const up = Math.sin(turn);
    rocket.setPosition(PATH.x * right, PATH.y * up);
    rocket.angle = (Math.atan2(PATH.y * right, -PATH.x * up) * 180) / Math.PI - ROCKET_ANGLE;
    // The upper half of the path is behind the planet, where the rocket looks smaller.
    rocket.setScale(1 - 0.2 * up);
    const isBehind = up > 0;
    if (isBehind !== orbit.siblingIndex < planet.siblingIndex) {
      orbit.siblingIndex = planet.siblingIndex;
    }
    planet.angle = 5 * Math.sin(2 * Math.PI * share);
  }

  private animateSearchDots(): void {
    for (const [index, dot] of this.parts.dots.children.entries()) {
      const wait = 0.16 * index;
      tween(dot)
        .delay(wait)
        .to(0.2, { y: 6 }, { easing: 'sineOut' })
        .to(0.2, { y: 0 }, { easing: 'sineIn' })
        .delay(0.8 - wait)
        .repeatForever()
        .start();
    }
  }

  private updateAndBounceRank(): void {
    this.updateView();
    pulseOnce(this.parts.rankIcon);
  }

  private showPlusOne(): void {
    this.updateView();
    if (!this.isActive()) return;
    const { startpoint, endpoint, flutter_num } = this.parts;
    // The prefab is set each time. The cards on several boards reuse the same nodes, and the card
    // that set the prefab before may have been destroyed together with it.
    this.pool.setRecyclePrefab(POOL, flutter_num);
    const number = this.pool.syncDequeueReuseNode(POOL);
    if (!number) return;
    this.node.addChild(number);
    number.setPosition(startpoint.x, startpoint.y).opacity = 255;
    tween(number.setScale(0.3)).to(0.12, { scale: 1 }, { easing: 'backOut' }).start();
    tween(number)
      .to(FLUTTER, { x: endpoint.x, y: endpoint.y, opacity: 0 }, { easing: 'sineIn' })
      .call(() => this.pool.enqueueReuseNode(POOL, number))
      .start();
  }
}
