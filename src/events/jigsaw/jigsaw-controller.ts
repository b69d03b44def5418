import { JIGSAW_BOX_COST } from '../../../content/tables/tunables';
import type { SavedRunId } from '../../activities/activity-controller';
import { ActivityType } from '../../activities/activity-type';
import { createRetryingRefresh } from '../../activities/refresh-on-new-day';
import { RunFlag } from '../../activities/run-flag';
import type { BaseItem } from '../../board/model/base-item';
import { ResourceItem } from '../../board/model/item-kinds';
import { boardHooks, cellPositions } from '../../board/model/ports';
import { replaceChainsByResources } from '../../board/model/retire-chains';
import { WeightRandom } from '../../board/model/weight-random';
import { JigsawModel, PuzzleRuleModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { countAsPlay } from '../../core/acts';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { hook, type Scope } from '../../core/port';
import { tip } from '../../core/tips-manager';
import { type Point, random, registered, timers } from '../../engine';
import { passOf } from '../../passcard/model/pass-card-controller';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType, ResourceType } from '../../player/resource-type';
import { rewardsOfProps } from '../../player/reward-tables';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { EventController } from '../common/event-controller';
import { installRandomDrops } from '../common/product-drops';
import {
  BOX_CHAIN,
  BOX_ITEM,
  JigsawRewardPropsId,
  OMNIPOTENT_JIGSAW_IDX,
  PICTURES,
  type PieceNumber,
} from './jigsaw-define';

/**
 * When the event opens, each player's game asks the server at a random time within this many
 * seconds, so that the requests don't all arrive at once.
 */
const REQUEST_SPREAD = 20;

/** Called after a box was opened. Its piece is already in the record. */
export const boxOpened =
  hook<(pieceNumber: number, hasPassRisen: boolean) => void>('jigsaw.boxOpened');

export const isJigsawBox = (item: BaseItem): boolean =>
  item instanceof ResourceItem && item.resType === ResourceType.Jigsaw;

/**
 * The rules of the jigsaw event: products sometimes bring a box along, each box contains a piece,
 * and a finished picture pays a reward.
 */
@registered('JigsawController')
export class JigsawController extends EventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_JIGSAW;
  protected override readonly packType = ActivityType.ActivityPackage;
  /** The player's group, which decides which pieces are rare; 0 until the server has sent it. */
  userGroup = 0;
  /**
   * Number of the piece that the player is giving to a friend. Null when the server has answered
   * the request.
   */
  pieceBeingGiven: number | null = null;
  private readonly weightRandom = new WeightRandom();
  private isAskingGroup = false;

  static get instance(): JigsawController {
    return Entry.require(JigsawController);
  }

  get activityData(): pbMsg.JigsawData {
    return PlayerManager.instance.userData.activityData.jigsawData;
  }

  get activityId(): SavedRunId {
    return this.activityData.activityId;
  }

  get areOddsKnown(): boolean {
    return this.weightRandom.count > 0;
  }

  /** The numbers of the picture's pieces, whether the player has them or not. */
  get allPieceNumbers(): PieceNumber[] {
    return JigsawModel.modelsArray.slice(1).map(({ point }) => point);
  }

  /** The index of the picture that the player is putting together. */
  get pictureIndex(): number {
    return this.activityData.finished % PICTURES;
  }

  get pictureRewards(): pbMsg.RewardItem[] {
    return rewardsOfProps(JigsawRewardPropsId);
  }

  // ---- boxes ----

  /**
   * Requests the player's group, which decides the odds of the pieces. Returns true if the server
   * has replied or needn't be asked.
   */
  async tryRequestUserGroup(): Promise<boolean> {
    if (!this.isActivityValid() || this.areOddsKnown) return true;
    if (this.isAskingGroup) return false;
    this.isAskingGroup = true;
    const request = pbMsg.NcJigsawProbGroup.create({ activityId: Number(this.activityId) });
    const { reply } = await askServer(request, pbMsg.NsJigsawProbGroup);
    this.isAskingGroup = false;
    if (!reply) return false;
    this.userGroup = reply.group;
    const rule = PuzzleRuleModel.modelsArray.find(({ group }) => group === reply.group);
    for (const [pieceNumber, weight] of rule?.puzzleProbability.entries() ?? []) {
      this.weightRandom.addItem(String(pieceNumber), weight);
    }
    return true;
  }

  /** Whether the player can open a box now. If not, a tip says why. */
  canTakeJigsaw(): boolean {
    const isOpen = this.isActivityValid();
    if (isOpen && this.areOddsKnown) return true;
    void this.tryRequestUserGroup();
    tip(isOpen ? 'UI_wlyc' : 'activity_offline');
    return false;
  }

  /** Opens a box, and returns the number of its piece. */
  takeJigsaw(animationPoint?: Point): PieceNumber {
    const data = this.activityData;
    const isOwed = ++data.boxGetCount >= tunables.boxesUntilWildPiece;
    const pieceNumber = isOwed ? OMNIPOTENT_JIGSAW_IDX : Number(this.weightRandom.next()?.id);
    if (pieceNumber === OMNIPOTENT_JIGSAW_IDX) data.boxGetCount = 0;
    this.addJigsawRes(pieceNumber, 1);
    const gain = { resourceType: ResourceType.Jigsaw, animationPoint };
    const hasPassRisen = passOf('jigsaw').addExpAndUplevel(1, gain);
    PlayerManager.sync();
    const held = JigsawModel.modelsArray.map((row) => [
      `puzzle_${row.point}`,
      this.countUnplacedPieces(row.point),
    ]);
    playerPorts.report('puzzle_openbox', {
      puzzle_id: `puzzle_${pieceNumber}`,
      ...Object.fromEntries(held),
    });
    boxOpened.emit(pieceNumber, hasPassRisen);
    return pieceNumber;
  }

  // ---- pieces ----

  countUnplacedPieces(pieceNumber: number): number {
    return pieceNumber === OMNIPOTENT_JIGSAW_IDX
      ? PlayerManager.instance.userResData.getResourceByType(ResourceType.OmnipotentPuzzle)
      : PlayerManager.instance.userData.activityData.countUnplacedJigsawPieces(pieceNumber);
  }

  /** Gives the player pieces with this number, without placing them in the picture. */
  addJigsawRes(pieceNumber: number, amount: number, getType = GetType.UseProp): void {
    if (pieceNumber === OMNIPOTENT_JIGSAW_IDX) {
      const how = { getType, price: 0, isNotShowAnimation: true };
      PlayerManager.instance.userResData.addResource(ResourceType.OmnipotentPuzzle, amount, how);
    } else {
      this.setUnplacedPieces(pieceNumber, this.countUnplacedPieces(pieceNumber) + amount);
    }
    EventManager.dispatch(EventName.UPDATE_JIGSAW, { delayUpdate: true });
  }

  isPlaced(pieceNumber: number): boolean {
    return this.activityData.boards.includes(pieceNumber);
  }

  /**
   * Whether the player has this piece and the picture lacks it. If a gift was sent but its reply
   * was lost, the server may have taken one piece, so that piece doesn't count.
   */
  canPlace(pieceNumber: number): boolean {
    const leaving = Number(pieceNumber === this.pieceBeingGiven && PlayerManager.requesting);
    return this.isPlaceEmpty(pieceNumber) && this.countUnplacedPieces(pieceNumber) > leaving;
  }

  /** Whether the player has more of this piece than the current picture needs. */
  hasSpare(pieceNumber: number): boolean {
    return this.countUnplacedPieces(pieceNumber) > (this.isPlaced(pieceNumber) ? 0 : 1);
  }

  /** Whether the player has a piece that the picture lacks. The wild piece doesn't count. */
  hasUnUse(): boolean {
    return this.allPieceNumbers.some((pieceNumber) => this.canPlace(pieceNumber));
  }

  // ---- the picture ----

  /**
   * Fills a place with its own piece, or with the wild one, which fits everywhere. The last piece
   * also pays the picture's reward, and begins the next picture.
   */
  placePiece(placeNumber: number, pieceNumber = placeNumber): 'refused' | 'placed' | 'rewarded' {
    const isWild = pieceNumber === OMNIPOTENT_JIGSAW_IDX;
    const fits = isWild
      ? this.isPlaceEmpty(placeNumber)
      : pieceNumber === placeNumber && this.canPlace(placeNumber);
    if (!this.isActivityValid() || !fits || !this.removeJigsawRes(pieceNumber, 1)) return 'refused';
    countAsPlay();
    this.activityData.boards.push(placeNumber);
    const isFinished = this.getFinishReward();
    PlayerManager.sync();
    EventManager.dispatch(EventName.UPDATE_JIGSAW);
    return isFinished ? 'rewarded' : 'placed';
  }

  /** How many pictures the player could finish with the pieces at hand. */
  get completablePictures(): number {
    const owned = this.allPieceNumbers.map(
      (p) => this.countUnplacedPieces(p) + Number(this.isPlaced(p)),
    );
    // Without any piece numbers, the loop below would never end.
    if (owned.length === 0) return 0;
    const gapsIn = (pictures: number) =>
      owned.reduce((sum, count) => sum + Math.max(0, pictures - count), 0);
    let pictures = 0;
    while (gapsIn(pictures + 1) <= this.countUnplacedPieces(OMNIPOTENT_JIGSAW_IDX)) pictures++;
    return pictures;
  }

  /**
   * If all pieces are placed, pays the picture's reward, begins the next picture, and returns true.
   */
  private getFinishReward(): boolean {
    if (!this.allPieceNumbers.every((pieceNumber) => this.isPlaced(pieceNumber))) return false;
    FunctionsUtils.takePbRewards(this.pictureRewards, GetType.Jigsaw);
    this.activityData.boards = [];
    this.activityData.finished++;
    playerPorts.report('puzzle_bonus', {});
    return true;
  }

  private isPlaceEmpty(placeNumber: number): boolean {
    return this.allPieceNumbers.includes(placeNumber) && !this.isPlaced(placeNumber);
  }

  private removeJigsawRes(pieceNumber: number, amount: number): boolean {
    const held = this.countUnplacedPieces(pieceNumber);
    if (held < amount) return false;
    if (pieceNumber === OMNIPOTENT_JIGSAW_IDX) {
      const { userResData } = PlayerManager.instance;
      return userResData.minusResource(ResourceType.OmnipotentPuzzle, amount);
    }
    this.setUnplacedPieces(pieceNumber, held - amount);
    return true;
  }

  private setUnplacedPieces(pieceNumber: number, count: number): void {
    PlayerManager.instance.userData.activityData.setUnplacedJigsawPieces(pieceNumber, count);
  }

  // ---- a run ----

  protected beginRun(activityId: string): void {
    this.resetPieces(activityId);
  }

  protected override giveWelcomeGift(): void {
    this.addJigsawRes(OMNIPOTENT_JIGSAW_IDX, 1, GetType.None);
  }

  /**
   * Ends the run. The player gets the rewards for all pictures that could still have been finished
   * with the pieces at hand.
   */
  protected wrapUpRun(): void {
    const pictures = this.completablePictures;
    this.resetPieces('');
    replaceChainsByResources([BOX_CHAIN]);
    const rewards = pictures > 0 ? this.pictureRewards : [];
    this.payAndShow(
      rewards.map((one) => pbMsg.RewardItem.create({ ...one, amount: one.amount * pictures })),
      GetType.Jigsaw,
    );
  }

  protected override onInit(): void {
    super.onInit();
    this.scope.add(boardHooks.refusesCollect, (item) => isJigsawBox(item) && !this.canTakeJigsaw());
  }

  protected override installWhileOpen(scope: Scope): void {
    const insist = createRetryingRefresh(() => this.tryRequestUserGroup());
    const asking = timers.delay(REQUEST_SPREAD * random.next(), () => void insist());
    scope.defer(() => {
      timers.cancel(asking);
      this.weightRandom.clear();
    });
    scope.add(boardHooks.collectForEvent, (item, from) => {
      if (isJigsawBox(item)) this.takeJigsaw(cellPositions.worldPointOf(from));
      return isJigsawBox(item);
    });
    // `hadFirst` records that the player has had the first box of this run. An older release may
    // have recorded that only on another device. So a player who already has points in the pass
    // doesn't get a first box.
    const isNew = passOf('jigsaw').passCardValue === 0;
    const hadFirst = isNew ? new RunFlag('jigsaw_had_box', () => this) : undefined;
    installRandomDrops(scope, { itemId: BOX_ITEM, energyPerDrop: JIGSAW_BOX_COST, hadFirst });
  }

  /** Takes all pieces from the player. Only the number of finished pictures is kept. */
  private resetPieces(activityId: string): void {
    const { userData, userResData } = PlayerManager.instance;
    const { finished } = this.activityData;
    userData.activityData.jigsawData = pbMsg.JigsawData.create({ activityId, finished });
    userResData.setResourceByType(ResourceType.OmnipotentPuzzle, 0);
  }
}
