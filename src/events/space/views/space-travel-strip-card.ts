import { type CardContent, EntranceCardView } from '../../../activities/entrances/event-strip-card';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import { RecyclePoolManager } from '../../../core/recycle-pool-manager';
import { fade, Node, Prefab, tween } from '../../../engine';
import { playerPorts } from '../../../player/ports';
import { PLButton, pulseOnce } from '../../../ui';
import { SpaceOpenType, SpaceStatus } from '../space-define';
import { SpaceTravelController } from '../space-travel-controller';
import { SpaceCompetitionViewController } from '../space-windows';

const POOL = 'flutter_num';
const FLUTTER = 0.7;

/**
 * The event's card in the row of order cards. It shows the player's place and progress, and a "+1"
 * for each point.
 */
export class SpaceTravelEntrance extends EntranceCardView {
  private readonly parts = this.needs({
    wait_for_fighting: PLButton,
    rankIcon: Node,
    startpoint: Node,
    endpoint: Node,
    flutter_num: Prefab,
  });
  private readonly space = SpaceTravelController.instance;
  private readonly pool = Entry.require(RecyclePoolManager);

  protected override onInit(): void {
    super.onInit();
    this.parts.wait_for_fighting.onTouchEnd = () => this.openRace();
    this.addEventListener(EventName.SPACE_TRAVEL_STATUS_UPDATE, this.updateView);
    this.addEventListener(EventName.SPACE_RANK_CHANGE, this.updateAndBounceRank);
    this.addEventListener(EventName.SPACE_OBJECT_MERGE, this.showPlusOne);
    // Gifts are claimed in the race window, which covers this card. So the card updates itself
    // every second.
    this.eachSecond(() => this.updateView());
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
    for (const [place, medal] of this.parts.rankIcon.children.entries()) {
      fade(medal, place === space.shownRank);
    }
  }

  protected readContent(): CardContent {
    const { space } = this;
    const isSearching = space.spaceStatus === SpaceStatus.MATCHING;
    const caption = isSearching ? i18nManager.getLabel('space_card_searching') : undefined;
    return { current: space.currentScore, need: space.target, caption, hasDot: space.isComplete };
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
