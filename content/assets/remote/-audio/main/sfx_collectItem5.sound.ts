import { merge } from '../../../../sounds/phrases';

export const mergeLevel5 = merge(5);
