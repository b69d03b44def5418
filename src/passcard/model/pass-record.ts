import { rewardsOfProps } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';
import { PassReward, type Track, trackFields, tracks } from './pass-define';
import type { PassLevels } from './pass-levels';

type PassRecord = pbMsg.PassCardData;

/** One reward of a pass: a track at a row. */
export interface Cell {
  readonly index: number;
  readonly track: Track;
}

export enum CellState {
  /** Its level is not reached. */
  Ahead,
  /** Its level is reached, but its track is not bought. */
  Unpaid,
  Claimable,
  Claimed,
}

/** A level cup has no activity, so a cup's record goes by the cup. */
export const runIdOf = (record: PassRecord): string => record.cupId || record.activityId;

export const pointsOf = (record: PassRecord): number => record.exp + record.buyScore;

export const isUnlocked = (record: PassRecord, track: Track): boolean =>
  track === PassReward.Normal || record[trackFields[track].paid];

export function stateOf(levels: PassLevels, record: PassRecord, { index, track }: Cell): CellState {
  const row = index < record.levels ? levels.rowAt(index) : undefined;
  if (!row) return CellState.Ahead;
  if (record[trackFields[track].claimed].includes(row.id)) return CellState.Claimed;
  return isUnlocked(record, track) ? CellState.Claimable : CellState.Unpaid;
}

export function rewardsOf(levels: PassLevels, { index, track }: Cell): pbMsg.RewardItem[] {
  return rewardsOfProps(String(levels.rowAt(index)?.[trackFields[track].gift] ?? ''));
}

/** The cells of the reached rows that are in this state, track by track. */
export function cellsIn(levels: PassLevels, record: PassRecord, state: CellState): Cell[] {
  const cells: Cell[] = [];
  for (const track of tracks) {
    for (let index = 0; index < record.levels; index++) {
      const cell = { index, track };
      if (stateOf(levels, record, cell) === state) cells.push(cell);
    }
  }
  return cells;
}
