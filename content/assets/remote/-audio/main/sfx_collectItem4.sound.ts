import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel4 = mergeSound(4);
