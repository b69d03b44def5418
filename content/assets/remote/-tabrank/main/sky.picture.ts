/*
 * Draws the sky that the league page shows behind its header.
 */
import { leagueSky } from '../../../../art/league';

export const sky = leagueSky();
