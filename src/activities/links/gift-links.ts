import type { ShareType } from '../../core/game-enum';
import type { LaunchQuery } from '../../platform/launch-options';
import { PlatformManager } from '../../platform/platform-manager';

/** Something that one player has set aside on the server, for whoever opens its link first. */
export interface GiftLink {
  /** The feature that it belongs to, such as "card". */
  readonly activity: string;
  readonly recordId: string;
  /** What the link tells of the gift. Anybody can write it: only the server's word counts. */
  readonly details: LaunchQuery;
}

/** Does nothing where the platform can't share. */
export function shareGift(gift: GiftLink, title: string, type: ShareType, imageUrl = ''): void {
  const { platform } = PlatformManager.instance;
  if (!platform.enableShare()) return;
  const { recordId, activity, details } = gift;
  const query = Object.entries({ recordId, activity, ...details }).map((pair) => pair.join('='));
  platform.share({ title, imageUrl, query: query.join('&') }, type);
}

/** Nothing more comes of it: the player has it, or nobody can have it any more. */
export const forgetGiftLink = (recordId: string): void =>
  PlatformManager.instance.platform.forgetGift(recordId);

/** The gift of this feature that a link names, if any. */
export function findGiftLink(query: LaunchQuery, activity: string): GiftLink | null {
  const { recordId } = query;
  return recordId && query.activity === activity ? { activity, recordId, details: query } : null;
}
