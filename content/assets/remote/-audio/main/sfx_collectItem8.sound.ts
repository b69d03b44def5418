import { merge } from '../../../../sounds/phrases';

export const mergeLevel8 = merge(8);
