/**
 * The tracks of a pass, and the offers in which they are sold. The numbers appear in analytics
 * reports.
 */
export enum PassReward {
  None = 0,
  Normal = 1,
  High = 2,
  Middle = 3,
  GetAll = 4,
  /** Both paid tracks in one purchase. */
  Double = 5,
}

export type Track = PassReward.Normal | PassReward.Middle | PassReward.High;
export type PaidTrack = PassReward.Middle | PassReward.High;
export type Offer = PaidTrack | PassReward.Double;

/**
 * All tracks, in their order on the screen from left to right. The offers below are sorted the same
 * way.
 */
export const tracks: readonly Track[] = [PassReward.Normal, PassReward.Middle, PassReward.High];
export const offers: readonly Offer[] = [PassReward.Middle, PassReward.High, PassReward.Double];

/**
 * Returns the offer's number in analytics reports: 1 for the middle track, 2 for the high one, 3
 * for both.
 */
export const reportedOfferNumber = (offer: Offer): number => offers.indexOf(offer) + 1;

export const tracksOf = (offer: Offer): readonly PaidTrack[] =>
  offer === PassReward.Double ? [PassReward.Middle, PassReward.High] : [offer];

/** The fields of each track in the saved record and in the level table. */
export const trackFields = {
  [PassReward.Normal]: { gift: 'normalGift', claimed: 'normalClaimedIds' },
  [PassReward.Middle]: { gift: 'xiaokelaoGift', claimed: 'middleClaimedIds', paid: 'middlePaied' },
  [PassReward.High]: { gift: 'kelaoGift', claimed: 'highClaimedIds', paid: 'heightPaied' },
} as const;

export enum PassCardViewTriggerType {
  NONE = 0,
  CLICK = 1,
  POP = 2,
  OTHER = 3,
}

export enum TrackName {
  BpOpen = 'bp_open',
  BpBuy = 'bp_buy',
  BpEffect = 'bp_effect',
  BpBtnInadvance = 'bp_btn_inadvance',
  BpPointFinish = 'bp_point_finish',
}

/**
 * Every run id of the task pass (`mainLine`) begins with this. These runs belong to no live event.
 */
export const MAIN_LINE_PREFIX = 'main_line_id_';

/** Returns the `itemId` of a purchase's reward. It names what was bought and for which run. */
export const createTicket = (payId: string, runId: string): string => `${payId}@${runId}`;

export function parseTicket(ticket: string): { payId: string; runId: string } {
  const [payId = '', runId = ''] = ticket.split('@');
  return { payId, runId };
}

export const offerNameKeys = {
  [PassReward.Middle]: 'pass_middle',
  [PassReward.High]: 'pass_high',
  [PassReward.Double]: 'pass_double',
} as const;

export const PASS_WINDOW_FOLDER = 'remote/-passCard/window';
