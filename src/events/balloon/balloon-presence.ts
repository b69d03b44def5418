import type { BoardData } from '../../board/model/board-data';
import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { GameBoardView } from '../../board/view/game-board-view';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import {
  fadeInNewContent,
  type Node,
  type Point,
  type Prefab,
  random,
  tween,
  tweens,
} from '../../engine';
import { playSoundIfPageUncovered, preloadSounds } from '../../ui';
import { PayloadIcon } from '../common/payload/payload-icon';
import { PayloadPresence } from '../common/payload/payload-presence';
import { BalloonController } from './balloon-controller';
import {
  BalloonBingeViewController,
  BalloonCatchViewController,
  BalloonLimitViewController,
} from './balloon-windows';

/**
 * Seconds that each step takes when a limit balloon runs away from its item: rising or sinking,
 * leaping from place to place, and looking around.
 */
const RISE = 1;
const LEAP = 0.8;
const PAUSE = 0.5;
/** How far the balloon rises above its item. */
const HEIGHT = 100;
/**
 * Seconds in which the runaway balloon fades out. After its flight, it first waits for the same
 * time, because the new item's own balloon is only just appearing.
 */
const FADE = 0.15;

class BalloonIcon extends PayloadIcon {
  /**
   * Lets the balloon burst in a flash of light. After a binge (minutes in which all items carry
   * event points), many balloons burst at the same time, so each waits for a random moment.
   */
  override playRemoval(icon: Node): void {
    const flash = icon.child('flash');
    flash.setScale(0.4);
    tween(flash)
      .delay(0.35 * random.next())
      .call(() => {
        flash.active = true;
      })
      .to(0.25, { scale: 1.2 }, { easing: 'sineOut' })
      .call(() => {
        for (const look of icon.children) look.active = look === flash;
      })
      .to(0.25, { scale: 0 }, { easing: 'sineIn' })
      .call(() => icon.destroy())
      .start();
  }
}

export class BalloonPresence extends PayloadPresence {
  protected readonly event = BalloonController.instance;
  protected readonly guides = 'Balloon';
  /**
   * The balloon that is flying to another item, if any. If it runs away again, the old flight ends.
   */
  private runner: Node | null = null;

  override install(scope: Scope, prefab: Prefab): void {
    super.install(scope, prefab);
    preloadSounds(AudioPath.BALL_ESCAPE);
    scope.add(this.event.ranAway, (board, from, to) => void this.playRunAway(board, from, to));
    scope.defer(() => this.removeRunner());
  }

  protected createIcon(prefab: Prefab): PayloadIcon {
    const { carriers } = this.event;
    return new BalloonIcon(carriers, prefab, bob, (item) => item.limitBalloonCountDownInterval);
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

  protected override announceRareGain(points: number): void {
    this.removeRunner();
    Entry.require(BalloonCatchViewController).showCatchLimitBalloonView(points);
  }

  /**
   * The balloon rises, leaps across the board twice, and sinks onto its new item, even if that item
   * has been moved in the meantime.
   */
  private async playRunAway(
    board: BoardData,
    from: GameBoardGrid,
    to: GameBoardGrid,
  ): Promise<void> {
    const view = GameBoardView.findByType(board.boardType);
    const { item } = to;
    if (!view?.isActive() || !item) return;
    const { icon } = this;
    const layer = view.animationLayer.node;
    this.removeRunner();
    const runner = icon.create().setPosition(from.center.x, from.center.y);
    this.runner = runner;
    icon.showLook(runner, 'rare')?.find('fuse')?.destroy();
    layer.addChild(runner);
    // If the item was being dragged, its balloon was hidden, so the runaway balloon has to fade in.
    fadeInNewContent(runner);
    icon.awaited.add(item);
    Entry.require(BalloonCatchViewController).showBalloonRunAwayPrompt();

    const move = (seconds: number, { x, y }: Point, scale: number, pause = 0) =>
      tween(runner).to(seconds, { x, y, scale }, { easing: 'sineIn' }).delay(pause).start().done;
    const leap = async (end: Point) => {
      const control = { x: (runner.x + end.x) / 2, y: Math.max(runner.y, end.y) };
      const hasLanded = await tween(runner)
        .bezierTo(LEAP, control, end, { easing: 'sineInOut' })
        .start().done;
      if (hasLanded) playSoundIfPageUncovered(view, AudioPath.BALL_ESCAPE);
      return hasLanded;
    };
    const above = ({ x, y }: Point) => ({ x, y: y + HEIGHT });
    const home = () => board.gameBoard.boardGrids.find((grid) => grid.item === item)?.center;

    const flee = async () => {
      if (!(await move(RISE, above(from.center), 1.7, PAUSE))) return;
      for (const stop of runAwayStops(from.center, layer)) if (!(await leap(stop))) return;
      const place = home();
      if (!place || !(await move(LEAP, above(place), 1.7, PAUSE))) return;
      const landing = home();
      if (landing) await move(RISE, landing, 1);
    };
    await flee();
    icon.awaited.delete(item);
    if (view.isValid()) view.refresh();
    // This balloon fades out while the new item's own balloon appears in the same place.
    if (this.runner === runner) this.removeRunner(FADE);
  }

  private removeRunner(delay = 0): void {
    const { runner } = this;
    this.runner = null;
    if (!runner?.isValid) return;
    tweens.stopAllOf(runner);
    tween(runner)
      .delay(delay)
      .to(FADE, { opacity: 0 })
      .call(() => runner.destroy())
      .start();
  }
}

/**
 * Returns two stops for a balloon that flees from `start`. They are near the left or right edges of
 * the next two quarters of the board. The quarters are counted row by row from the lower left.
 */
function runAwayStops(start: Point, { width, height }: Node): [Point, Point] {
  const quarter = Number(start.x >= width / 2) + 2 * Number(start.y >= height / 2);
  const stopIn = (next: number): Point => {
    const bottom = next < 2 ? 0 : height / 2;
    const y = random.integerBetween(bottom + 100, bottom + height / 2 - 100);
    return { x: next % 2 === 0 ? 50 : width - 50, y };
  };
  return [stopIn((quarter + 1) % 4), stopIn((quarter + 2) % 4)];
}

function bob(figure: Node, seconds: number): void {
  tween(figure)
    .by(seconds, { y: 8, angle: -5 }, { easing: 'sineInOut' })
    .by(seconds, { y: -8, angle: 5 }, { easing: 'sineInOut' })
    .repeatForever()
    .start();
}
