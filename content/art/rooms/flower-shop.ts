import { sketch } from './sketch';

export const flowerShop = sketch(1060006);
