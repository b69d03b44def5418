import { ClientActivityType as Button } from '../../core/button-types';
import { GetType as Gain } from '../../player/resource-type';
import type { PassName } from '../model/pass-settings';

export interface RankSettings {
  /** Begins the names of its controllers and of its pop-up task. */
  readonly word: string;
  /** In the main screen's columns. The cup has a feature button on its own screen. */
  readonly button: Button | null;
  /** What the reports call its prizes. */
  readonly gain: Gain;
}

/** The passes that have a ranking. They wear the skin of their pass. */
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
