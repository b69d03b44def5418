import { merge } from '../../../../sounds/phrases';

export const mergeLevel7 = merge(7);
