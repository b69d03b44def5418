import { countAsPlay } from '../core/acts';
import { TickManager } from '../core/tick-manager';
import { pbMsg } from '../protocol/messages';
import { type DecorateKind, decorations, ownedUntil } from './decoration-catalog';
import type { UserDataModel } from './user-data-model';

const { EnDecorateType, EnRewardType } = pbMsg;

const rewardedTypes: Readonly<Partial<Record<number, pbMsg.EnDecorateType>>> = {
  [EnRewardType.REWARD_TYPE_AVATAR_BOX]: EnDecorateType.DECORATE_TYPE_AVATAR_BOX,
  [EnRewardType.REWARD_TYPE_BUSINESS_CARD]: EnDecorateType.DECORATE_TYPE_BUSINESS_CARD,
};

export const decorateTypeOfReward = (rewardType: number): pbMsg.EnDecorateType | undefined =>
  rewardedTypes[rewardType];

/**
 * Returns the seconds until a decoration expires: `Infinity` if it never does, and 0 if the player
 * doesn't own it.
 */
export function ownedSecondsLeft(
  { resData }: UserDataModel,
  kind: DecorateKind,
  id: string,
): number {
  const owned = resData.getDecorateDatas(decorations[kind].type);
  return Math.max(ownedUntil(kind, id, owned) - TickManager.timestamp, 0);
}

export function ownedDecorations(record: UserDataModel, kind: DecorateKind): string[] {
  const { free, granted } = decorations[kind];
  return [...free, ...granted].filter((id) => ownedSecondsLeft(record, kind, id) > 0);
}

/**
 * Returns the decoration that the player has chosen, or the first free one if the choice has
 * expired. The choice stays in the record, and is worn again if the player gets it again.
 */
export function wornDecoration(record: UserDataModel, kind: DecorateKind): string {
  const id = record.decorateInfo[kind];
  return ownedSecondsLeft(record, kind, id) > 0 ? id : decorations[kind].free[0];
}

/** Returns whether the player owns the decoration. */
export function wearIfOwned(record: UserDataModel, kind: DecorateKind, id: string): boolean {
  const isOwned = ownedSecondsLeft(record, kind, id) > 0;
  if (isOwned && id !== record.decorateInfo[kind]) {
    countAsPlay();
    record.decorateInfo[kind] = id;
  }
  return isOwned;
}
