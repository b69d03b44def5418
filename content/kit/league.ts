import { prefab } from './node';

export const LEAGUE = 'remote/-tabrank/main';

/** A frame of `content/art/league.ts`. */
export const leagueBadge = (name: string): string => `${LEAGUE}/badges#${name}`;

export const badges = { $asset: `${LEAGUE}/badges`, type: 'atlas' } as const;

export const prize = prefab('remote/-rank/ranklist/rank_prize');
