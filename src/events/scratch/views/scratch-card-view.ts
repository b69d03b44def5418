import { AudioPath } from '../../../core/audio-path';
import { clock, Node, random, type TouchEvent, tween, tweens, uiSound } from '../../../engine';
import type { pbMsg } from '../../../protocol/messages';
import { ChildView } from '../../../ui';
import { ScratchBoardGridSize } from '../scratch-define';
import { ScratchItemView } from './scratch-item-view';

/**
 * Minimum number of seconds between two sounds of the coin, so that the frame rate doesn't matter.
 */
const SOUND_INTERVAL = 0.06;
/**
 * FLIP: seconds in which a cell turns until only its edge is visible. WAVE: seconds between the
 * starts of two neighbouring diagonals when a new card turns over.
 */
const FLIP = 0.11;
const WAVE = 0.04;

interface CardCallbacks {
  /**
   * Called when a finger touches a hidden cell. Returns the cell's record if it may be scratched.
   */
  onPress(index: number): pbMsg.ScratchGrid | null;
  /** Called when the cell is completely open. */
  onRevealed(index: number): void;
}

/**
 * The cells of the card, and the fingers that scratch them. A finger scratches only the cell on
 * which it began, so that a slip costs no coin.
 */
export class ScratchCardView extends ChildView {
  private readonly parts = this.needs({ grids: Node, dust: Node });
  /**
   * The cells of the card that is shown now. Each card has an array of its own, so a different
   * array means that there is a new card.
   */
  shown: readonly pbMsg.ScratchGrid[] = [];
  private items: readonly ScratchItemView[] = [];
  private bites = 0;
  private lastSoundTime = Number.NEGATIVE_INFINITY;

  constructor(private readonly callbacks: CardCallbacks) {
    super();
  }

  protected override onInit(): void {
    this.items = this.parts.grids.children.map((node, index) => {
      const onBite = (coin: Node) => {
        this.playRubSound();
        this.dropFoilFlake(coin);
      };
      const item = this.addChildView(new ScratchItemView(onBite));
      item.bindNode(node);
      this.listenForTouches(item, index);
      return item;
    });
  }

  nodeAt(index: number): Node | undefined {
    return this.items[index]?.node;
  }

  setGrids(grids: readonly pbMsg.ScratchGrid[]): void {
    this.shown = grids;
    for (const [index, grid] of grids.entries()) this.items[index]?.setData(grid);
  }

  /** Opens all cells at once, for a player who doesn't want to wait for the coin. */
  revealAll(grids: readonly pbMsg.ScratchGrid[]): void {
    this.shown = grids;
    for (const [index, grid] of grids.entries()) this.items[index]?.reveal(grid);
  }

  /**
   * Lets the coin scratch a cell by itself. Returns false if the cell was already open, or if the
   * coin was interrupted, for example by `revealAll`.
   */
  async scratch(grid: pbMsg.ScratchGrid, speed = 1): Promise<boolean> {
    const item = this.items[grid.x + grid.y * ScratchBoardGridSize.width];
    if (!item?.isUnscratched) return false;
    item.onTakeReward(grid);
    return item.scratchRest(speed);
  }

  /** Turns all cells over to the new card, in a wave. */
  async flipToNewCard(grids: readonly pbMsg.ScratchGrid[]): Promise<void> {
    this.shown = grids;
    uiSound.play(AudioPath.SCRATCH_REFRESH);
    const turns = grids.map((grid, index) => {
      const item = this.items[index];
      if (!item) return false;
      return tween(item.node)
        .delay((grid.x + grid.y) * WAVE)
        .to(FLIP, { scaleX: 0 }, { easing: 'sineIn' })
        .call(() => item.setData(grid))
        .to(FLIP * 2, { scaleX: 1 }, { easing: 'backOut' })
        .start().done;
    });
    await Promise.all(turns);
  }

  private listenForTouches(item: ScratchItemView, index: number): void {
    let thumb: number | null = null;
    const lift = async ({ id }: TouchEvent) => {
      if (id !== thumb) return;
      thumb = null;
      if (item.isValid() && (await item.scratchRest())) this.callbacks.onRevealed(index);
    };
    item.node.on('touch-start', ({ id, point }) => {
      const grid = item.isUnscratched && this.callbacks.onPress(index);
      if (!grid) return;
      thumb = id;
      item.onTakeReward(grid);
      item.rub(point);
    });
    item.node.on('touch-move', (touch) => {
      if (touch.id !== thumb) return;
      item.rub(touch.point);
      if (item.isRubbedEnough) void lift(touch);
    });
    item.node.on('touch-end', lift);
    item.node.on('touch-cancel', lift);
  }

  private playRubSound(): void {
    if (clock.time - this.lastSoundTime < SOUND_INTERVAL) return;
    this.lastSoundTime = clock.time;
    uiSound.play(AudioPath.SCRATCH_RUB);
  }

  /**
   * Lets a flake of foil jump from the coin and fall. There are only a few flakes, which take
   * turns.
   */
  private dropFoilFlake(coin: Node): void {
    const { dust } = this.parts;
    const flake = dust.children[this.bites++ % dust.children.length];
    if (!flake) return;
    const { x, y } = dust.toLocal(coin.worldPosition);
    const drift = random.integerBetween(-46, 46);
    tweens.stopAllOf(flake);
    Object.assign(flake.setPosition(x, y), { active: true, opacity: 255, angle: drift * 4 });
    tween(flake)
      .by(0.12, { x: drift * 0.6, y: 20 }, { easing: 'sineOut' })
      .to(0.36, { x: x + drift, y: y - 80, angle: 0, opacity: 0 }, { easing: 'sineIn' })
      .call(() => {
        flake.active = false;
      })
      .start();
  }
}
