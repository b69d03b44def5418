/*
 * Compares user ids with the id in the player's record, read at each call.
 */
import { PlayerManager } from '../../../player/player-manager';

export const isOwnUserId = (userId: string): boolean =>
  userId === PlayerManager.instance.userData.userId;

export const isOwnPlayer = ({ userId }: { readonly userId: string }): boolean =>
  isOwnUserId(userId);
