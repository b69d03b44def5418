import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel7Sound = mergeSound(7);
