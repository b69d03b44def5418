import { PlayerManager } from '../../../player/player-manager';

export const isOwnId = (userId: string): boolean =>
  userId === PlayerManager.instance.userData.userId;

/** This one of a match is the player. */
export const isOwn = ({ userId }: { readonly userId: string }): boolean => isOwnId(userId);
