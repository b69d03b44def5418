/*
 * Builds the map's backdrop once; the view also reads its width.
 */
import { mapBackdrop } from '../../../../art/map-backdrop';

export const backdrop = mapBackdrop();
