import type { BoardData } from '../../board/model/board-data';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { GameBoardView } from '../../board/view/game-board-view';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { comeUp, type Node, type Point, type Prefab, random, tween, tweens } from '../../engine';
import { playPageSound, prepareSounds } from '../../ui';
import { Form } from '../common/payload/carriers';
import { PayloadIcon } from '../common/payload/payload-icon';
import { PayloadPresence } from '../common/payload/payload-presence';
import { BalloonController } from './balloon-controller';
import {
  BalloonBingeViewController,
  BalloonCatchViewController,
  BalloonLimitViewController,
} from './balloon-windows';

/** Seconds: one leap of a limit balloon that runs away, and each half of its landing. */
const LEAP = 0.8;
const HANDOVER = 0.15;

export class BalloonPresence extends PayloadPresence {
  protected readonly event = BalloonController.instance;
  protected readonly guides = 'Balloon';
  /** A balloon that runs away again ends its former flight. */
  private runner: Node | null = null;

  override install(scope: Scope, prefab: Prefab): void {
    super.install(scope, prefab);
    prepareSounds(AudioPath.BALL_ESCAPE);
    scope.add(this.event.ranAway, (board, from, to) => void this.playRunAway(board, from, to));
    scope.defer(() => this.takeRunnerAway());
  }

  protected createIcon(prefab: Prefab): PayloadIcon {
    const { carriers } = this.event;
    return new PayloadIcon(carriers, prefab, bob, (item) => item.limitBalloonCountDownInterval);
  }

  protected announceRare(): Promise<void> {
    return Entry.require(BalloonLimitViewController).showLimitBalloonAnimation();
  }

  protected announceBinge(): Promise<void> {
    return Entry.require(BalloonBingeViewController).showBingeBalloonAnimation();
  }

  protected announceBingeEnding(): void {
    Entry.require(BalloonBingeViewController).showBingeDisappearAnimation();
  }

  protected override onRareWon(points: number): void {
    this.takeRunnerAway();
    Entry.require(BalloonCatchViewController).showCatchLimitBalloonView(points);
  }

  /** Two leaps across the board, and down to its new item, wherever the player has put that by then. */
  private async playRunAway(
    board: BoardData,
    from: GameBoardGrid,
    to: GameBoardGrid,
  ): Promise<void> {
    const view = GameBoardView.of(board.boardType);
    const { item } = to;
    if (!view?.isActive() || !item) return;
    const { icon } = this;
    const layer = view.animationLayer.node;
    this.takeRunnerAway();
    const runner = icon.create().setPosition(from.center.x, from.center.y);
    this.runner = runner;
    icon.showLook(runner, Form.Rare)?.find('fuse')?.destroy();
    layer.addChild(runner);
    // The mark of a dragged item was hidden.
    comeUp(runner);
    icon.awaited.add(item);
    Entry.require(BalloonCatchViewController).showBalloonRunAwayPrompt();

    const leap = (end: Point, scale: number) => {
      const control = { x: (runner.x + end.x) / 2, y: Math.max(runner.y, end.y) + 120 };
      playPageSound(view, AudioPath.BALL_ESCAPE);
      return tween(runner)
        .parallel(
          tween(runner).bezierTo(LEAP, control, end, { easing: 'sineInOut' }),
          tween(runner).to(LEAP, { scale }),
        )
        .start().done;
    };
    const side = (isRight: boolean) => ({
      x: isRight ? layer.width - 50 : 50,
      y: random.between(100, layer.height - 100),
    });
    const isLeft = from.center.x < layer.width / 2;
    if ((await leap(side(isLeft), 1.7)) && (await leap(side(!isLeft), 1.7))) {
      const home = board.gameBoard.boardGrids.find((grid) => grid.item === item) ?? to;
      await leap(home.center, 1);
    }
    icon.awaited.delete(item);
    if (view.isValid()) view.refresh();
    // The item's own balloon comes up in its place.
    if (this.runner === runner) this.takeRunnerAway(HANDOVER);
  }

  private takeRunnerAway(delay = 0): void {
    const { runner } = this;
    this.runner = null;
    if (!runner?.isValid) return;
    tweens.stopAllOf(runner);
    tween(runner)
      .delay(delay)
      .to(HANDOVER, { opacity: 0 })
      .call(() => runner.destroy())
      .start();
  }
}

function bob(figure: Node, seconds: number): void {
  tween(figure)
    .by(seconds, { y: 8, angle: -5 }, { easing: 'sineInOut' })
    .by(seconds, { y: -8, angle: 5 }, { easing: 'sineInOut' })
    .repeatForever()
    .start();
}
