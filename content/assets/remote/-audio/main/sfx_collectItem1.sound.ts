import { merge } from '../../../../sounds/phrases';

export const mergeLevel1 = merge(1);
