export const SNACK_CHAIN = '20052';
export const FIRST_SNACK = '10291';
/** Energy for one snack of level 1. */
export const SNACK_COST = 8;
