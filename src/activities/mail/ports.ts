import { hook } from '../../core/port';
import type { GetType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';

/** Called when a mail, a notice or a gift code has given the player these rewards. */
export const giftGranted =
  hook<(rewards: readonly pbMsg.RewardItem[], source: GetType) => void>('mail.giftGranted');
