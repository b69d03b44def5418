import { sketch } from './sketch';

export const ferry = sketch(1060008);
