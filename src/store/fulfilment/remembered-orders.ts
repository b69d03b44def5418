/**
 * How many ids of delivered orders stay in the record, the latest last. After the server was
 * restored from a backup, it lists orders again that were open at that time, and these ids prevent
 * a second delivery. Nobody buys more than this in a day.
 */
export const REMEMBERED_ORDERS = 100;
