import { pbMsg } from '../protocol/messages';

/* The server uses this file too, so it must not import the engine. */

const { EnDecorateType } = pbMsg;

export type DecorateKind = 'avatarId' | 'avatarBoxId' | 'businessCardId';

export interface Catalog {
  readonly type: pbMsg.EnDecorateType;
  /** Decorations that everybody owns. The first one is worn until the player chooses another. */
  readonly free: readonly string[];
  /** Decorations that players get as rewards, for a time or for ever. */
  readonly granted: readonly string[];
}

/**
 * What a player can wear. The keys are the fields of `decorateInfo` that store the player's choice.
 */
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

/**
 * Returns until when the player owns a decoration, as a timestamp in seconds: `Infinity` if it
 * never expires, and 0 if the player never had it.
 */
export function ownedUntil(
  kind: DecorateKind,
  id: string,
  owned: readonly pbMsg.DecorateData[],
): number {
  const { free }: Catalog = decorations[kind];
  const endTime = free.includes(id) ? -1 : (owned.find((one) => one.id === id)?.endTime ?? 0);
  return endTime < 0 ? Number.POSITIVE_INFINITY : endTime;
}
