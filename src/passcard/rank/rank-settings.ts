import { ClientActivityType as Button } from '../../core/button-types';
import { GetType as Gain } from '../../player/resource-type';
import type { PassName } from '../model/pass-settings';

export interface RankSettings {
  /**
   * The prefix of the names of the ranking's controllers and its pop-up task, such as "Main" in
   * "MainRankViewController".
   */
  readonly word: string;
  /**
   * The entrance button in the columns of the main screen. The cup has null, because its button is
   * on the cup's own screen.
   */
  readonly button: Button | null;
  /** The source of the prizes in analytics reports. */
  readonly gain: Gain;
}

/** The passes that have a ranking. A ranking uses the skin of its pass. */
// biome-ignore format: a table
export const rankSettings = {
  rose:      { word: 'Main',     button: Button.ROSE_PASS_RANK,  gain: Gain.PassCard },
  butterfly: { word: 'Buttly',   button: Button.BUTTERFLY_RANK,  gain: Gain.ButtlyRankAward },
  cup:       { word: 'Cup',      button: null,                   gain: Gain.CupRankAward },
  chef:      { word: 'Chef',     button: Button.CHEF_RANK,       gain: Gain.PassCard },
  pet:       { word: 'Pet',      button: Button.PET_RANK,        gain: Gain.PetRankAward },
  midAutumn: { word: 'MidAtum',  button: Button.MID_AUTUMN_RANK, gain: Gain.MidAtumRankAward },
  balloon:   { word: 'Balloon',  button: Button.BALLOON_RANK,    gain: Gain.BalloonRankAward },
  workshop:  { word: 'WorkShop', button: Button.WORKSHOP_RANK,   gain: Gain.WorkShopRankAward },
} as const satisfies Partial<Record<PassName, RankSettings>>;

export type RankName = keyof typeof rankSettings;

export const rankNames = Object.keys(rankSettings) as readonly RankName[];

export const byRankName = <T>(make: (name: RankName) => T): Readonly<Record<RankName, T>> =>
  Object.fromEntries(rankNames.map((name) => [name, make(name)])) as Record<RankName, T>;
