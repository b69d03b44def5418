/*
 * Builds the main pass window from the list columns and the level_row prefab.
 */
import { passAsset } from '../../../../kit/pass';
import { listColumns, passWindow } from '../../../../kit/pass-window';

export const passCardView = passWindow({ columns: listColumns, row: passAsset('level_row') });
