import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel6 = mergeSound(6);
