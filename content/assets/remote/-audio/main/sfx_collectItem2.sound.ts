import { merge } from '../../../../sounds/phrases';

export const mergeLevel2 = merge(2);
