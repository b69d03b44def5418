import { BoardData } from '../../../board/model/board-data';
import { BoardType } from '../../../board/model/game-board-define';
import { showItem } from '../../../board/model/item-sprites';
import { boardViewHooks } from '../../../board/view/ports';
import { EventName } from '../../../core/event-name';
import { tip } from '../../../core/tips-manager';
import {
  fade,
  Label,
  Node,
  Prefab,
  type Rect,
  registered,
  Sprite,
  timers,
  tween,
  tweens,
} from '../../../engine';
import { passOf } from '../../../passcard/model/pass-card-controller';
import { rankWindowOf } from '../../../passcard/rank/rank-view-controllers';
import { passWindowOf } from '../../../passcard/window/pass-card-view-controller';
import { PlayerManager } from '../../../player/player-manager';
import { playerPorts } from '../../../player/ports';
import { GiftBoxGoods } from '../../../store/gift-packs/gift-box-goods';
import { PLButton } from '../../../ui';
import { Winnings } from '../../../ui/reward/winnings';
import { EventView } from '../../common/event-view';
import { MidAutumnController } from '../mid-autumn-controller';
import { startOrSkipLesson } from '../mid-autumn-guides';
import { goToBoard, type MidAutumnActivityViewController } from '../mid-autumn-windows';
import { completionReward, highestMoonLevel, moonLine } from '../moon-line';
import { LineProgress } from './line-progress';
import { LEAD_IN, MidAutumnActivityAnimation } from './mid-autumn-activity-animation';
import { MiniGameBoardView } from './mini-game-board-view';

const event = () => MidAutumnController.instance;

/**
 * The event's window: the mini board, with its chain and the next reward above, and one button
 * below.
 */
@registered('MidAutumnActivityView')
export class MidAutumnActivityView extends EventView {
  declare viewController: MidAutumnActivityViewController;
  readonly gameBoardView = new MiniGameBoardView();

  private readonly parts = this.needs({
    board: Node,
    game_board: Prefab,
    line: Node,
    goods_layer: Node,
    new_level: Node,
    add: PLButton,
    add_icon: Sprite,
    number: Label,
    goto_reward: PLButton,
    goto_collect: PLButton,
    all_placed: Node,
    rank_button: PLButton,
    holiday_button: PLButton,
    pass_dot: Node,
  });
  private readonly line = new LineProgress();
  private readonly goods = new GiftBoxGoods();
  readonly newLevel = new MidAutumnActivityAnimation();
  /** What the window shows now; null until the first update after it was opened. */
  private shown: {
    readonly level: number;
    readonly rewardCount: number;
    readonly button: PLButton;
  } | null = null;
  /**
   * Whether a moon cake is flying to its reward. The next reward appears only after the player has
   * seen this one.
   */
  private isHandingIn = false;

  protected override onInit(): void {
    super.onInit();
    const { parts } = this;
    this.addChildView(this.line).bindNode(parts.line);
    this.addChildView(this.goods).bindNode(parts.goods_layer);
    this.addChildView(this.newLevel).bindNode(parts.new_level);
    this.initBoard();

    // Players tap this button as fast as a producer, so it must accept every tap. Buttons in this
    // colour usually cost something and are protected against stray taps, but this one is free.
    parts.add.clickGap = 0;
    parts.add.deliberate = false;
    for (const button of this.alternatingButtons) button.greyWhenOff = false;
    parts.add.onTouchEnd = () => this.joinToBoard();
    parts.goto_reward.onTouchEnd = () => void this.handInMoonCake();
    parts.goto_collect.onTouchEnd = () => {
      playerPorts.report('miniboard_collect_btn_click', {});
      goToBoard();
    };
    parts.rank_button.onTouchEnd = () => rankWindowOf('midAutumn').showView();
    parts.holiday_button.onTouchEnd = () => passWindowOf('midAutumn').showView();
    this.addEventListener(EventName.MID_AUTUMN_JOIN_BOARD, this.updateUI);
    this.addEventListener(EventName.GET_SINGLE_REWARD_PASS, this.updateUI);
    this.scope.add(boardViewHooks.changed, (board) => {
      if (board === this.gameBoardView) this.updateUI();
    });
  }

  private initBoard(): void {
    const { gameBoardView, parts } = this;
    const node = parts.game_board.instantiate();
    node.width = parts.board.width;
    parts.board.addChild(node);
    // If the run ended while the window was loading, there is no board any more. The window then
    // closes by itself.
    gameBoardView.boardData = event().userMiniBoardData.board ?? new BoardData(BoardType.AUTUMN);
    this.addChildView(gameBoardView).bindNode(node);
  }

  protected override onOpen(): void {
    super.onOpen();
    this.shown = null;
    this.isHandingIn = false;
    this.gameBoardView.onOpen();
  }

  protected override onOpenAnimationComplete(): void {
    if (this.isOnlyWindow) startOrSkipLesson();
  }

  protected override onClose(): void {
    this.gameBoardView.onClose();
    PlayerManager.sync();
  }

  /**
   * Returns the place of a part on the screen, for the guides; undefined while the part can't be
   * used.
   */
  guideRect(part: 'add' | 'continue' | 'progress' | 'collect'): Rect | undefined {
    if (part === 'continue') return this.newLevel.getGuideRect();
    if (part === 'progress') return this.parts.line.worldBounds;
    const { node, interactable } = part === 'add' ? this.parts.add : this.parts.goto_collect;
    return node.active && interactable ? node.worldBounds : undefined;
  }

  // ---- taps ----

  /** Puts the first waiting item on the mini board. */
  private joinToBoard(): void {
    const { gameBoardView: board } = this;
    const from = board.toBoard(this.parts.add_icon.node.worldPosition);
    const put = event().putWaitingItemOnBoard(from);
    if (!put) return;
    if (put.putGrid) board.moves.flyToPlace(put, from);
    else tip('tishi_qpfull');
    board.showChanges();
  }

  private async handInMoonCake(): Promise<void> {
    const { gameBoardView: board } = this;
    const completion = event().getCompleteReward();
    if (!completion) return;
    const { item, grid, rewards } = completion;
    const won = new Winnings();
    won.hideUntilShown(rewards);
    this.isHandingIn = true;
    const flight = board.moves.flyToScreenPoint(
      item,
      grid.center,
      this.parts.goods_layer.worldPosition,
    );
    board.showChanges();
    await flight;
    await timers.sleep(0.2);
    await won.show();
    this.isHandingIn = false;
    if (this.isActive()) this.updateUI();
  }

  // ---- showing the record ----

  private get alternatingButtons(): readonly PLButton[] {
    const { add, goto_reward, goto_collect } = this.parts;
    return [add, goto_reward, goto_collect];
  }

  /**
   * Updates the screen from the player's record. Also celebrates if the moons have reached a new
   * level.
   */
  private updateUI(): void {
    // After the end of a run, the record is empty and the window is about to close.
    if (!event().isActivityOpen) return;
    const { shown } = this;
    const { getRewardCount } = event().userMiniBoardData;
    const rewardCount = this.isHandingIn && shown ? shown.rewardCount : getRewardCount;
    const level = highestMoonLevel(this.gameBoardView.boardData);
    const button = this.switchToNeededButton(level === moonLine().length);
    fade(this.parts.pass_dot, passOf('midAutumn').isHasUnGeted());
    if (rewardCount !== shown?.rewardCount) {
      this.goods.showGoods(completionReward(rewardCount));
      this.goods.popIn();
    }
    if (level !== shown?.level) {
      // A new level is celebrated only until the player has handed in the first moon cake.
      const isNews = !!shown?.level && level > shown.level && getRewardCount === 0;
      if (isNews) this.celebrateNewLevel(level);
      else if (shown) this.line.animateToLevel(level, LEAD_IN);
      else this.line.jumpToLevel(level);
    }
    this.shown = { level, rewardCount, button };
  }

  private celebrateNewLevel(level: number): void {
    const row = moonLine()[level - 1];
    this.line.animateToLevel(level, LEAD_IN);
    if (row) this.newLevel.playAnimation(this.line.iconWorldPosition(level), row);
  }

  /** Shows the button that the player needs now, and returns it. */
  private switchToNeededButton(hasTopItem: boolean): PLButton {
    const { add, add_icon, number, goto_reward, goto_collect, all_placed } = this.parts;
    const { count, firstItemId } = event().userMiniBoardData.unclaimedData;
    if (count > 0) number.string = `×${count}`;
    if (firstItemId) showItem(add_icon, firstItemId);
    const chosen = hasTopItem ? goto_reward : count > 0 ? add : goto_collect;
    if (chosen === this.shown?.button) return chosen;

    const seconds = this.shown ? undefined : 0;
    for (const button of this.alternatingButtons) {
      tweens.stopAllOf(button.node);
      button.interactable = button === chosen;
      fade(button.node, button === chosen, seconds);
    }
    const isLate = chosen === goto_collect && this.shown !== null;
    fade(all_placed, isLate, seconds);
    if (isLate) this.delayCollectButton();
    return chosen;
  }

  /**
   * Shows the collect button with a delay, because it replaces a button that the player taps again
   * and again. Otherwise, such a tap could hit the new button.
   */
  private delayCollectButton(): void {
    const { goto_collect: button, all_placed } = this.parts;
    tweens.stopAllOf(button.node);
    button.interactable = false;
    button.node.opacity = 0;
    tween(button.node)
      .delay(1.5)
      .call(() => fade(all_placed, false))
      .to(0.5, { opacity: 255 })
      .call(() => {
        button.interactable = true;
      })
      .start();
  }
}
