import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel2 = mergeSound(2);
