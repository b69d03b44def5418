import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel8 = mergeSound(8);
