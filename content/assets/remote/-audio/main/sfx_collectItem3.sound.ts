import { merge } from '../../../../sounds/phrases';

export const mergeLevel3 = merge(3);
