import { prefab } from './node';

export const LEAGUE = 'remote/-tabrank/main';

/** Returns the path of a badge that `content/art/league.ts` draws. */
export const leagueBadgeFrame = (name: string): string => `${LEAGUE}/badges#${name}`;

export const badgeAtlas = { $asset: `${LEAGUE}/badges`, type: 'atlas' } as const;

export const prizePrefab = prefab('remote/-rank/ranklist/rank_prize');
