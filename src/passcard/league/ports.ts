import { hook } from '../../core/port';

/** Called when the player's grade, titles or unclaimed results may have changed. */
export const leagueDataChanged = hook('league.dataChanged');
