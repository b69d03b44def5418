import { pbMsg } from '../protocol/messages';

/* The server reads this too, so it needs nothing of the engine. */

const { EnDecorateType } = pbMsg;

export type DecorateKind = 'avatarId' | 'avatarBoxId' | 'businessCardId';

export interface Catalog {
  readonly type: pbMsg.EnDecorateType;
  /** Everybody owns these; the first is worn until the player chooses. */
  readonly free: readonly string[];
  /** Rewards grant these, for a time or for good. */
  readonly granted: readonly string[];
}

/** What a player can wear, by the field of `decorateInfo` that holds the choice. */
export const decorations = {
  avatarId: {
    type: EnDecorateType.DECORATE_TYPE_AVATAR,
    free: ['180101', '180102', '180103', '180104', '180105', '180106', '180107', '180108'],
    granted: [],
  },
  avatarBoxId: {
    type: EnDecorateType.DECORATE_TYPE_AVATAR_BOX,
    free: ['180200'],
    granted: ['180201', '180202', '180203', '180204'],
  },
  businessCardId: {
    type: EnDecorateType.DECORATE_TYPE_BUSINESS_CARD,
    free: ['180300'],
    granted: ['180301', '180302', '180303', '180304'],
  },
} as const satisfies Record<DecorateKind, Catalog>;

/** The second until which it is owned: infinite for good, 0 if it never was. */
export function ownedUntil(
  kind: DecorateKind,
  id: string,
  owned: readonly pbMsg.DecorateData[],
): number {
  const { free }: Catalog = decorations[kind];
  const endTime = free.includes(id) ? -1 : (owned.find((one) => one.id === id)?.endTime ?? 0);
  return endTime < 0 ? Number.POSITIVE_INFINITY : endTime;
}
