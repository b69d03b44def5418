/*
 * Draws one level of a pass as a row with a reward cell per track, and turns taps into calls of
 * `RowActions`. A row can be given another level at any time through `showLevel`, which remembers
 * the index that taps and the progress bar then rely on. What counts as reached comes from
 * `ShownProgress`, while rewards, cell states and sale offers come from the pass.
 */
import { fade, Label, Node } from '../../engine';
import { ChildView, PLButton, pulseOnce } from '../../ui';
import type { Reward } from '../../ui/reward/reward-define';
import type { PassCard } from '../model/pass-card';
import { PassReward, type Track, tracks } from '../model/pass-define';
import { type Cell, CellState } from '../model/pass-record';
import { PassRewardItem } from './pass-reward-item';
import { passWindowOptions } from './ports';

/**
 * The level and progress that the list shows. They lag behind the record while a level-up is
 * animated.
 */
export interface ShownProgress {
  level: number;
  /** Share of the points for the next level that the player already has, from 0 to 1. */
  progress: number;
}

export interface RowActions {
  tapCell(cell: Cell, touched: Reward | null): void;
  tapUnlock(level: number): void;
}

export class PassLevelRow extends ChildView {
  private readonly parts = this.needs({
    normal: Node,
    middle: Node,
    high: Node,
    way: Node,
    progress: Node,
    doing: Node,
    reached: Node,
    ahead_label: Label,
    level_label: Label,
    unlock_btn: PLButton,
  });
  readonly cells: Readonly<Record<Track, PassRewardItem>> = {
    [PassReward.Normal]: this.createCell(PassReward.Normal),
    [PassReward.Middle]: this.createCell(PassReward.Middle),
    [PassReward.High]: this.createCell(PassReward.High),
  };
  /**
   * Zero-based level index. -1 matches no level, so the first `showLevel` loads the rewards and
   * skips the fades.
   */
  private index = -1;

  constructor(
    private readonly pass: PassCard,
    private readonly actions: RowActions,
  ) {
    super();
  }

  protected override onInit(): void {
    const { normal, middle, high, unlock_btn } = this.parts;
    this.cells[PassReward.Normal].bindNode(normal);
    this.cells[PassReward.Middle].bindNode(middle);
    this.cells[PassReward.High].bindNode(high);
    unlock_btn.chooseActionOnPress(() => {
      const level = this.index + 1;
      return () => this.actions.tapUnlock(level);
    });
  }

  showLevel(index: number, shown: ShownProgress): void {
    const { pass } = this;
    const { way, doing, reached, ahead_label, level_label, unlock_btn } = this.parts;
    const isReached = index < shown.level;
    // A row that keeps its level fades at the default speed; one that takes over another level
    // changes at once.
    const seconds = index === this.index ? undefined : 0;
    for (const track of tracks) {
      const cell = this.cells[track];
      if (index !== this.index) cell.setRewards(pass.rewardsOf({ index, track }));
      // The record may already call this level claimable while the list still shows the old level,
      // so the shown level decides first.
      cell.setState(isReached ? pass.stateOf({ index, track }) : CellState.Ahead, seconds);
    }
    // Set after the loop, which compares against the old index, and before `fillProgressBar`,
    // which needs the new one.
    this.index = index;
    (isReached ? level_label : ahead_label).string = String(index + 1);
    fade(reached, isReached, seconds);
    fade(doing, !isReached, seconds);
    // The last shown row has no next level to lead to.
    way.active = index + 1 < pass.levels.shownRowCount(pass.level);
    fade(unlock_btn.node, pass.isLevelForSale(index + 1), seconds);
    this.fillProgressBar(shown);
  }

  fillProgressBar({ level, progress }: ShownProgress): void {
    // At level 3 with progress 0.4, index 1 gives 1.4, cut to a full bar; index 2 gives 0.4; index
    // 3 gives -0.6, raised to an empty one.
    const share = Math.min(Math.max(level + progress - this.index - 1, 0), 1);
    this.parts.progress.height = this.parts.way.height * share;
  }

  playReached(): void {
    pulseOnce(this.parts.reached);
  }

  private createCell(track: Track): PassRewardItem {
    // The tap belongs to the level that was touched, because the row may show another level by the
    // time the finger lifts.
    const press = (touched: Reward | null) => {
      const { index } = this;
      return () => this.actions.tapCell({ index, track }, touched);
    };
    const isCoveredAhead = passWindowOptions[this.pass.name]?.coversLevelsAhead ?? false;
    return this.addChildView(new PassRewardItem(press, isCoveredAhead));
  }
}
