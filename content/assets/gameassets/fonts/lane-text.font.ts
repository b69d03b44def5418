/** Sentences. */
export const laneText = 'Lane Text';
