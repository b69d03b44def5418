/** Font for titles, buttons, names and numbers. */
export const laneRound = 'Lane Round';
