import { PlayerManager } from '../../../player/player-manager';

/** This one of a match is the player. */
export const isOwn = ({ userId }: { readonly userId: string }): boolean =>
  userId === PlayerManager.instance.userData.userId;
