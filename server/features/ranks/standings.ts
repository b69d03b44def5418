/** A real player by id, or a bot by its seed. */
export type Who = string | number;

export interface Standing {
  readonly who: Who;
  readonly score: number;
  /** When a real player reached the score. */
  readonly since?: number;
}

/** Better first. Of equal scores real players come before bots, and who had it first before others. */
function compare(a: Standing, b: Standing): number {
  if (a.score !== b.score) return b.score - a.score;
  if (typeof a.who !== typeof b.who) return typeof a.who === 'string' ? -1 : 1;
  const wait = (a.since ?? 0) - (b.since ?? 0);
  return wait || (a.who < b.who ? -1 : Number(a.who > b.who));
}

export const inOrder = (standings: readonly Standing[]): Standing[] => standings.toSorted(compare);

export interface Place {
  readonly rank: number;
  readonly score: number;
}

/** Without sorting. Null for one who is not in the list. */
export function placeOf(standings: readonly Standing[], who: Who): Place | null {
  const own = standings.find((standing) => standing.who === who);
  if (!own) return null;
  const better = standings.reduce((count, other) => count + Number(compare(other, own) < 0), 0);
  return { rank: better + 1, score: own.score };
}

/** As `placeOf`, for whoever is in the list. */
export function allPlaces(standings: readonly Standing[]): ReadonlyMap<Who, Place> {
  const places = inOrder(standings).map(({ who, score }, index): [Who, Place] => [
    who,
    { rank: index + 1, score },
  ]);
  return new Map(places);
}

/** A list in no order, and how to show its bots. */
export interface Ranking {
  readonly standings: readonly Standing[];
  botLevel(score: number): number;
  /** The grade of all who are in it, if they share one. */
  readonly grade?: number;
}

export const noRanking: Ranking = { standings: [], botLevel: () => 0 };
