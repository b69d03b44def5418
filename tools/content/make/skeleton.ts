import type { SkeletonData } from '../../../src/engine/assets/format';
import type { Maker } from './made';

/** Rounds numbers, because sums such as 0.1 + 0.2 would be written with 17 digits. */
const shorten = (_key: string, value: unknown): unknown =>
  typeof value === 'number' ? Number(value.toFixed(4)) : value;

export const make: Maker<SkeletonData> = (skeleton) => ({
  data: JSON.parse(JSON.stringify(skeleton, shorten)),
});
