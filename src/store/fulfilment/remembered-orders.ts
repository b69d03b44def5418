/**
 * So many ids of delivered orders stay in the record, the latest last. A server that was restored from a backup
 * lists again what was open then; nobody buys more than this in a day.
 */
export const REMEMBERED_ORDERS = 100;
