/*
 * Draws the backdrop of the lane as a separate picture.
 */
import { laneBackdrop } from '../../../art/backdrop';

export const lane = laneBackdrop();
