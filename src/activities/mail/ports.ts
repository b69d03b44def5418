import { hook } from '../../core/port';
import type { GetType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';

/** A mail, a notice or an exchange code has paid these. */
export const giftGranted =
  hook<(rewards: readonly pbMsg.RewardItem[], source: GetType) => void>('mail.giftGranted');
