import { pbMsg } from '../../protocol/messages';
import type { RedDotType } from '../../ui/red-dot-type';
import { type Offer, offers } from './pass-define';

const Type = pbMsg.EnActivityType;

/**
 * The red dot's name instead of its enum value, because importing the enum would load the engine
 * into the server.
 */
type Dot = keyof typeof RedDotType;

export interface PassSettings {
  /** The registered name of the window's controller, without "ViewController". */
  readonly controller: string;
  readonly activityType: pbMsg.EnActivityType;
  readonly table: keyof pbMsg.ClientConfig;
  readonly redDot: Dot;
  /**
   * The `hotsells` row of the middle track. The next two rows sell the high track and both tracks
   * together.
   */
  readonly firstPayId: number;
  /** The pass's "activity_name" in analytics reports. */
  readonly trackName: string;
}

const row = (
  controller: string,
  activityType: pbMsg.EnActivityType,
  table: keyof pbMsg.ClientConfig,
  redDot: Dot,
  firstPayId: number,
  trackName: string,
): PassSettings => ({ controller, activityType, table, redDot, firstPayId, trackName });

/** One row for each pass. The game, the server and the content build use this table. */
// biome-ignore format: a table
export const passSettings = {
  jigsaw:    row('JigsawPassCard',     Type.ACTIVITY_TYPE_JIGSAW,         'jigsawbattlePasss',    'JigsawPasscard',  170101, 'jigsaw'),
  rose:      row('MainPassCard',       Type.ACTIVITY_TYPE_MAIN_PASS_CARD, 'battlePasss',          'MainPasscard',    170104, 'rose'),
  cards:     row('CardBattlepass',     Type.ACTIVITY_TYPE_MATCH_CARD,     'cardBattlePasss',      'CardBattlePass',  170107, 'card'),
  butterfly: row('ButterFlyPassCard',  Type.ACTIVITY_TYPE_BUTTERFLY,      'butterflyPasss',       'ButterFlyCard',   170110, 'butterfly'),
  cup:       row('SummerPasscard',     Type.ACTIVITY_TYPE_CHALLENGE_CUP,  'challengeBattlePasss', 'SummerPasscard',  170113, 'cup'),
  chef:      row('ChefPassCard',       Type.ACTIVITY_TYPE_CHEF,           'chefBattlepasss',      'ChefPassCard',    170025, 'cook'),
  mainLine:  row('MainLineBpPassCard', Type.ACTIVITY_TYPE_NONE,           'mainLineBattlepasss',  'MainLineBp',      170116, 'main_line'),
  pet:       row('PetPassCard',        Type.ACTIVITY_TYPE_PET,            'catBattlepasss',       'PetPassCard',     170119, 'pet'),
  midAutumn: row('MidAtumPassCard',    Type.ACTIVITY_TYPE_MIDATUM,        'midAtumBattlepasss',   'MidAtumPasscard', 170032, 'thanksgiving'),
  scratch:   row('ScratchPassCard',    Type.ACTIVITY_TYPE_SCRATCH,        'scratchPasss',         'ScratchPass',     170122, 'scratch'),
  balloon:   row('BalloonPassCard',    Type.ACTIVITY_TYPE_BALLOON,        'ballPasss',            'BalloonCard',     170036, 'ball'),
  workshop:  row('SpritePassCard',     Type.ACTIVITY_TYPE_WORKSHOP,       'wspasss',              'SpritePassCard',  170125, 'workshop'),
  candy:     row('CandyPassCard',      Type.ACTIVITY_TYPE_CANDY,          'candyPasss',           'CandyPassCard',   170128, 'candy'),
};

export type PassName = keyof typeof passSettings;

export const passNames = Object.keys(passSettings) as readonly PassName[];

/**
 * Whether players can buy only the next level of the pass with diamonds. The other passes also sell
 * some levels that are still far ahead.
 */
export const sellsOnlyNextLevel = (name: PassName): boolean => name === 'cup' || name === 'balloon';

export const payIdOf = (name: PassName, offer: Offer): string =>
  String(passSettings[name].firstPayId + offers.indexOf(offer));

/** Returns the pass and the offer that this `hotsells` row sells. */
export function offerOfPayId(payId: string): { name: PassName; offer: Offer } | undefined {
  for (const name of passNames) {
    const offer = offers.find((one) => payIdOf(name, one) === payId);
    if (offer) return { name, offer };
  }
  return undefined;
}
