import type { SkeletonData } from '../../../src/engine/assets/format';
import type { Maker } from './made';

export const make: Maker<SkeletonData> = (skeleton) => ({ data: skeleton });
