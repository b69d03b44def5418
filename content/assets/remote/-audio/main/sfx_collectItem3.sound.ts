import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel3 = mergeSound(3);
