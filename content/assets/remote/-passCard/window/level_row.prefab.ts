/*
 * Builds a level row with the same columns as the pass window.
 */
import { listColumns, passRow } from '../../../../kit/pass-window';

export const levelRow = passRow(listColumns);
