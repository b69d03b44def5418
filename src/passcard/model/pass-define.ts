/** The tracks of a pass, and what can be bought. The numbers go into reports. */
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

/** From left to right. */
export const tracks: readonly Track[] = [PassReward.Normal, PassReward.Middle, PassReward.High];
export const offers: readonly Offer[] = [PassReward.Middle, PassReward.High, PassReward.Double];

/** What reports call it: 1 middle, 2 high, 3 both. */
export const reportedOfferNumber = (offer: Offer): number => offers.indexOf(offer) + 1;

export const tracksOf = (offer: Offer): readonly PaidTrack[] =>
  offer === PassReward.Double ? [PassReward.Middle, PassReward.High] : [offer];

/** Where the record and the level rows keep each track. */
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

/** Runs of the task pass belong to no activity; their ids begin so. */
export const MAIN_LINE_PREFIX = 'main_line_id_';

/** The `itemId` of an order's reward: what was bought, and for which run. */
export const createTicket = (payId: string, runId: string): string => `${payId}@${runId}`;

export function parseTicket(ticket: string): { payId: string; runId: string } {
  const [payId = '', runId = ''] = ticket.split('@');
  return { payId, runId };
}

/** Their names in the language table. */
export const offerNameKeys = {
  [PassReward.Middle]: 'pass_middle',
  [PassReward.High]: 'pass_high',
  [PassReward.Double]: 'pass_double',
} as const;

/** The folder of all their windows' prefabs. */
export const PASS_WINDOW_FOLDER = 'remote/-passCard/window';
