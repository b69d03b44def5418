/** Font for whole sentences. */
export const laneText = 'Lane Text';
