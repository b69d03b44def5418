/*
 * Ranks the features' offers once, at construction, then asks them anew for each decision: forced
 * moves first, then an occasional whim, then the tactics in order until one yields a move.
 */
import { BoardSnapshot } from './board-snapshot';
import { type Bot, type BotFeature, type Move, priorities, type Tactic } from './feature';

/** Chooses the next move among those that the features offer. */
export class Strategy {
  private readonly tactics: readonly Tactic[];
  private readonly whims: readonly Tactic[];
  private readonly forcing: readonly BotFeature[];
  /**
   * Carries the state from one board snapshot to the next; a forced move leaves it as it was.
   */
  private isTidying = false;

  constructor(
    features: readonly BotFeature[],
    private readonly bot: Bot,
    private readonly hasWhim: () => boolean,
  ) {
    // Priority outranks feature order: the second feature's tactics of the first priority come
    // before the first feature's of the second.
    this.tactics = priorities.flatMap((priority) =>
      features.flatMap(({ tactics }) => tactics?.[priority] ?? []),
    );
    this.forcing = features.filter(({ forcedMove }) => forcedMove);
    this.whims = features.flatMap(({ whims = [] }) => whims);
  }

  /** Returns the next move, or null if the player can only wait. */
  decide(): Move | null {
    // Asks all forcing features, even after one has answered; the earliest feature wins.
    const forced = this.forcing.map((feature) => feature.forcedMove?.()).find(Boolean);
    if (forced) return forced;
    const board = new BoardSnapshot(this.isTidying);
    this.isTidying = board.isTidying;
    // A whim without a move falls through to the tactics.
    const whim = this.hasWhim() && this.bot.pick(this.whims)?.(board);
    if (whim) return whim;
    for (const tactic of this.tactics) {
      const move = tactic(board);
      if (move) return move;
    }
    return null;
  }
}
