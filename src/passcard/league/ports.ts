import { hook } from '../../core/port';

/** The player's grade, titles or waiting settlements may be others now. */
export const leagueChanged = hook('league.changed');
