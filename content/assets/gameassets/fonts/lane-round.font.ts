/** Titles, buttons, names and numbers. */
export const laneRound = 'Lane Round';
