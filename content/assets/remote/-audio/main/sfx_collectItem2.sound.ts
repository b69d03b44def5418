import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel2Sound = mergeSound(2);
