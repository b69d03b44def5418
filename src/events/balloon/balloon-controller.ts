import { ActivityType } from '../../activities/activity-type';
import type { BaseItem } from '../../board/model/base-item';
import type { BoardData } from '../../board/model/board-data';
import type { BoardType } from '../../board/model/game-board-define';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { tunables } from '../../config/tunables';
import { Entry } from '../../core/entry';
import { hook, type Scope } from '../../core/port';
import { type Point, random, registered } from '../../engine';
import { passOf } from '../../passcard/model/pass-card-controller';
import { pbMsg } from '../../protocol/messages';
import { Carriers, PayloadForm } from '../common/payload/carriers';
import {
  CollectReason,
  type Gain,
  type Leaving,
  PayloadEventController,
  type PayloadSettings,
} from '../common/payload/payload-event-controller';

export const BalloonBingeComeEvent = 'com.game.event.merge.balloonbingecome';
export const BalloonBingeOverEvent = 'com.game.event.merge.balloonbingeover';
export const BalloonTypeChangedEvent = 'com.game.event.merge.balloontypechanged';

const PLAY_LEVEL = 10;
const RUN_AWAY_LIMIT = 2;

/**
 * How a limit balloon, the rare kind, got onto an item, and how it left the item. The numbers are
 * used in analytics reports.
 */
enum Arrival {
  Born = 1,
  Ran = 2,
}
enum Loss {
  Ran = 1,
  Caught = 2,
  Sold = 3,
  TimedOut = 4,
}

/**
 * An event with balloons, which are event points that items carry. The rare limit balloon runs away
 * twice before it can be caught.
 */
@registered('BalloonController')
export class BalloonController extends PayloadEventController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_BALLOON;
  protected override readonly sounds = ['remote/-audio/balloon'];
  readonly carriers = new Carriers('balloon');
  readonly settings: PayloadSettings = {
    record: 'balloonData',
    pass: 'balloon',
    flight: { prefabName: 'balloon' },
    bingeComeEvent: BalloonBingeComeEvent,
    bingeOverEvent: BalloonBingeOverEvent,
    typeChangedEvent: BalloonTypeChangedEvent,
  };
  readonly ranAway =
    hook<(board: BoardData, from: GameBoardGrid, to: GameBoardGrid) => void>('balloon.ranAway');
  /**
   * The level of the pass from which the cat in the pass window will next fly up to the player's
   * level. 0 if neither the event nor this window has been open since the game started.
   */
  shownPassLevel = 0;

  protected override readonly theme = { themeId: '1560015', preference: 'balloon_theme_changed' };
  protected override readonly packType = ActivityType.Balloon;

  static get instance(): BalloonController {
    return Entry.require(BalloonController);
  }

  override get playLevel(): number {
    return PLAY_LEVEL;
  }

  /**
   * Returns the points for catching a limit balloon now. `normalBalloonPoints` is what a normal
   * balloon on the same item is worth.
   */
  scoreForLimitBalloon(normalBalloonPoints: number): number {
    const hasRunTwice = this.record.runAwayTimes >= RUN_AWAY_LIMIT;
    const rate = hasRunTwice ? tunables.lastLimitBalloonFactor : tunables.limitBalloonFactor;
    return Math.max(
      Math.min(Math.round(normalBalloonPoints * rate), tunables.limitBalloonMaxPoints),
      0,
    );
  }

  protected override installWhileOpen(scope: Scope): void {
    super.installWhileOpen(scope);
    this.shownPassLevel = passOf('balloon').level;
  }

  protected decideRareGain(
    { item, from }: Leaving,
    reason: CollectReason,
    at: GameBoardGrid | null,
  ): Gain {
    const plain = { points: this.carriers.payloadPointsFor(item), isRare: false };
    if (reason === CollectReason.Sale) {
      this.reportLimitBalloonLose(item, Loss.Sold);
      return plain;
    }
    if (from && this.checkLimitBalloonRunAway(item, from, at ?? from)) {
      this.reportSampleOfCollected(item, reason, plain.points);
      return plain;
    }
    const points = this.scoreForLimitBalloon(plain.points);
    this.reportLimitBalloonLose(item, Loss.Caught, points);
    this.record.runAwayTimes = 0;
    return { points, isRare: true };
  }

  protected reportRareBorn(item: BaseItem): void {
    this.reportLimitBalloonGet(item, Arrival.Born);
  }

  protected override reportRareExpired(item: BaseItem): void {
    this.reportLimitBalloonLose(item, Loss.TimedOut);
  }

  /**
   * Lets a limit balloon (a rare balloon that becomes a normal one after a countdown) run away from
   * `item` to another item on the board, where its countdown starts again. Returns false if the
   * balloon can't run away.
   */
  private checkLimitBalloonRunAway(
    item: BaseItem,
    from: GameBoardGrid,
    at: GameBoardGrid,
  ): boolean {
    const { carriers, record } = this;
    if (record.runAwayTimes >= RUN_AWAY_LIMIT) return false;
    if (record.scorePool < tunables.limitBalloonPool) return false;
    const board = carriers.boards.find(({ gameBoard }) => gameBoard.gridAt(from.vector) === from);
    const candidates = (board ? carriers.emptyCarriersOn(board) : []).filter(
      ({ grid, item: { itemConfig, isTopOfTheLine } }) =>
        grid !== from && itemConfig.lv >= tunables.limitBalloonItemLevel && !isTopOfTheLine,
    );
    const next = candidates[random.integerBetween(0, candidates.length - 1)];
    if (!board || !next) return false;

    carriers.putPayloadOn(next.item, PayloadForm.Rare);
    record.scorePool -= carriers.payloadPointsFor(next.item);
    record.runAwayTimes++;
    this.reportLimitBalloonLose(item, Loss.Ran);
    this.reportLimitBalloonGet(next.item, Arrival.Ran);
    carriers.removePayload(item);
    this.ranAway.emit(board, at, next.grid);
    return true;
  }

  private reportLimitBalloonGet(item: BaseItem, get_type: Arrival): void {
    this.reportWithPoolScore('naughtyball_get', {
      get_type,
      escape_num: this.record.runAwayTimes,
      use_score: this.carriers.payloadPointsFor(item),
      item_id: item.itemId,
      new_time: item.limitBalloonCountDownInterval,
    });
  }

  /** Reports that a limit balloon ran away, was caught or sold, or became a normal one. */
  private reportLimitBalloonLose(item: BaseItem, lose_type: Loss, use_score = 0): void {
    this.reportWithPoolScore('naughtyball_lose', {
      lose_type,
      item_id: item.itemId,
      get_num: this.carriers.payloadPointsFor(item),
      use_score,
      escape_num: this.record.runAwayTimes,
      left_time: lose_type === Loss.TimedOut ? 0 : (item.payload.balloon?.duration ?? 0),
    });
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [BalloonBingeComeEvent]: [board: BoardType];
    [BalloonBingeOverEvent]: [];
    [BalloonTypeChangedEvent]: [vector?: Point];
  }
}
