import { merge } from '../../../../sounds/phrases';

export const mergeLevel6 = merge(6);
