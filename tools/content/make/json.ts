/*
 * Puts the value into the index unchanged, without files.
 */
import type { Maker } from './made';

export const make: Maker<unknown> = (value) => ({ data: value });
