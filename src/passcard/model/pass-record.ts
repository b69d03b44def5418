import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';
import { PassReward, type Track, trackFields, tracks } from './pass-define';
import type { PassLevels } from './pass-levels';

type PassRecord = pbMsg.PassCardData;

/** Identifies one reward of a pass: by its track, and by the index of its level's row. */
export interface Cell {
  readonly index: number;
  readonly track: Track;
}

export enum CellState {
  /** The player hasn't reached the reward's level. */
  Ahead,
  /** The player has reached the reward's level, but hasn't bought its track. */
  Unpaid,
  Claimable,
  Claimed,
}

/** The state of a reward whose level the player has reached. */
export type ReachedState = Exclude<CellState, CellState.Ahead>;

/**
 * Returns the id of the run that the record belongs to. For a level cup, this is the cup's id,
 * because the cup's pass belongs to no live event.
 */
export const runIdOf = (record: PassRecord): string => record.cupId || record.activityId;

export type PassPoints = number;

export const totalPointsOf = (record: PassRecord): number => record.exp + record.buyScore;

export const isUnlocked = (record: PassRecord, track: Track): boolean =>
  track === PassReward.Normal || record[trackFields[track].paid];

export function stateOf(levels: PassLevels, record: PassRecord, { index, track }: Cell): CellState {
  const row = index < record.levels ? levels.tableOrEndlessRowAt(index) : undefined;
  if (!row) return CellState.Ahead;
  if (record[trackFields[track].claimed].includes(row.id)) return CellState.Claimed;
  return isUnlocked(record, track) ? CellState.Claimable : CellState.Unpaid;
}

export function rewardsOf(levels: PassLevels, { index, track }: Cell): pbMsg.RewardItem[] {
  return rewardsOfProps(String(levels.tableOrEndlessRowAt(index)?.[trackFields[track].gift] ?? ''));
}

/** Returns the rewards of the reached levels that are in this state, one track after the other. */
export function cellsInState(levels: PassLevels, record: PassRecord, state: ReachedState): Cell[] {
  const cells: Cell[] = [];
  for (const track of tracks) {
    for (let index = 0; index < record.levels; index++) {
      const cell = { index, track };
      if (stateOf(levels, record, cell) === state) cells.push(cell);
    }
  }
  return cells;
}
