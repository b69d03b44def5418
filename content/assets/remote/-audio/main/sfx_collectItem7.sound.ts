import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel7 = mergeSound(7);
