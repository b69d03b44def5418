import { WeightRandom } from '../../board/model/weight-random';
import { GiftBoxsModel } from '../../config/models';

export enum AdGiftType {
  None = 0,
  Power = 1,
  Diamond = 2,
  Prop = 3,
}

export enum UnLockType {
  None = 0,
  UserLevel = 1,
}

const BOXES = [
  [AdGiftType.Power, 3],
  [AdGiftType.Diamond, 2],
  [AdGiftType.Prop, 1],
] as const;

/**
 * Randomly chooses the rewards of one offer by weight, without duplicates, and returns their row
 * ids. If a type has too few rows, the offer has fewer boxes.
 */
export function pickRewardIds(level: number): string[] {
  const unlocked = GiftBoxsModel.modelsArray.filter(
    ({ unlockType, unlockValue }) => unlockType !== UnLockType.UserLevel || level >= unlockValue,
  );
  const drawn: string[] = [];
  for (const [kind, count] of BOXES) {
    const picker = new WeightRandom().addItems(...unlocked.filter(({ type }) => type === kind));
    for (let box = 0; box < count; box++) {
      const row = picker.next();
      if (!row) break;
      picker.removeItem(row.id);
      drawn.push(row.id);
    }
  }
  return drawn;
}
