/*
 * Draws the loading backdrop, which the room placeholder shows as well.
 */
import { loadingBackdrop } from '../../../art/backdrop';

export const backdrop = loadingBackdrop();
