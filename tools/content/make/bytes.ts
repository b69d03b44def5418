/*
 * Stores the bytes unchanged in one file, without data for the index.
 */
import type { Maker } from './made';

export const make: Maker<Uint8Array> = (value) => ({ files: [{ ending: '.bin', bytes: value }] });
