import { merge } from '../../../../sounds/phrases';

export const mergeLevel4 = merge(4);
