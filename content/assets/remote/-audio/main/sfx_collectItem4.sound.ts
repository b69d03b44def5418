import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel4Sound = mergeSound(4);
