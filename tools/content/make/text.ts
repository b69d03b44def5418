/*
 * Puts the string into the index unchanged, without files.
 */
import type { Maker } from './made';

export const make: Maker<string> = (value) => ({ data: value });
